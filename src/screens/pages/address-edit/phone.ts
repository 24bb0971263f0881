const forms = [
  /^\d{6,12}$/, // a mobile phone, or a short number
  /^\d{3,4}-\d{6,9}$/, // an area code in front
  /^\+?\d[\d -]{8,12}\d/, // written in groups, perhaps with a country code
]

export const isPhone = (text: string): boolean => forms.some(form => form.test(text))
