/** Returns the part of a tournament's name that players see. The rest is for the organisers. */
export const shortName = (name: string): string => name.split('|')[0]!;
