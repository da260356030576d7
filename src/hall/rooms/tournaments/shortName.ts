/** Returns the part of a tournament's name that players see. The rest is for the organizers. */
export const shortName = (name: string): string => name.split('|')[0]!;
