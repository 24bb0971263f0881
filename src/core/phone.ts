/** A number that may be written in groups, with a country code before it or a note behind it. */
export const isMobile = (text: string): boolean => /^\+?\d[\d -]{8,12}\d/.test(text)

const forms = [
  /^\d{6,12}$/, // a mobile phone, or a short number
  /^\d{3,4}-\d{6,9}$/, // an area code in front
]

export const isPhone = (text: string): boolean => isMobile(text) || forms.some(form => form.test(text))
