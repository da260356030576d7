/** What players see of a tournament's name: the rest is for the organisers. */
export const shortName = (name: string): string => name.split('|')[0]!;
