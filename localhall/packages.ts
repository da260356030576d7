/** Ids of the packages that a browser can run: on its own, and in a frame of another page. */
export const PACKAGES = [201, 500];
