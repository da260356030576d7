/** What comes of an advertisement: there was none, it was closed before its end, it was watched. */
export const AdResult = { NONE: 0, CLOSED: 1, WATCHED: 2 } as const;
