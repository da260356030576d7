/** Result of an advertisement: none was available, it was closed early, or it was watched to its end. */
export const AdResult = { NONE: 0, CLOSED: 1, WATCHED: 2 } as const;
