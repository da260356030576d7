/**
 * Ids of the client's packages (one for each platform) that run in a browser: on a page of their own, and in a frame of
 * another page.
 */
export const PACKAGES = [201, 500];
