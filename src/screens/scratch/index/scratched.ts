/** The smallest box around everything that a finger has rubbed. */
export interface Box { minX: number, minY: number, maxX: number, maxY: number }

interface Size { width: number, height: number }

/** The finger's radius in pixels. */
export const r = 16

/** Widens the box by one more place of the finger. */
export function widen(box: Box | undefined, x: number, y: number, { width, height }: Size): Box {
  const left = Math.min(Math.max(0, x - r / 2), width)
  const top = Math.min(Math.max(0, y - r / 2), height)
  return {
    minX: Math.min(box?.minX ?? left, left), minY: Math.min(box?.minY ?? top, top),
    maxX: Math.max(box?.maxX ?? left, left), maxY: Math.max(box?.maxY ?? top, top),
  }
}

/** Whether enough is rubbed off to see what the card holds. */
export const isOpen = (box: Box | undefined, { width, height }: Size): boolean =>
  box !== undefined && box.maxX - box.minX > .4 * width && box.maxY - box.minY > .4 * height
