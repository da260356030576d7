/** Packages that a browser can be: alone, and in the frame of another page. */
export const PACKAGES = [201, 500];
