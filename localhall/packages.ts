/**
 * Ids of the client's packages, one for each platform: on a page of its own and in the mini-game, in the mini-game on
 * iPhones, and in a frame of another page.
 */
export const PACKAGES = [201, 401, 500];
