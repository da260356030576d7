/**
 * Takes the place of the canvas function with this name, which adds a rounded box to a path. Older browsers and the
 * mini-game platform don't have it.
 */
export function roundRect(this: CanvasPath, x: number, y: number, width: number, height: number, radii: any = 0): void {
  const [upperLeft, upperRight = upperLeft, lowerRight = upperLeft, lowerLeft = upperRight] = [radii].flat();
  const [right, bottom] = [x + width, y + height];
  this.moveTo(x + upperLeft, y);
  this.arcTo(right, y, right, bottom, upperRight);
  this.arcTo(right, bottom, x, bottom, lowerRight);
  this.arcTo(x, bottom, x, y, lowerLeft);
  this.arcTo(x, y, right, y, upperLeft);
  this.closePath();
}
