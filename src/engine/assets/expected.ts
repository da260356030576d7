import type { Picture } from '../Picture.ts';
import { Signal } from '../Signal.ts';

/** Raised for a picture that will be shown soon. Painters have it loaded and painted by then. */
export const expected = new Signal<[picture: Picture]>();
