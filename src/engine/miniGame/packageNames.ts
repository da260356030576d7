/** The packages next to the main one, which are also folders, in the order in which players usually need them. */
export const PACKAGES = ['hall', 'tables', 'sound', 'effects', 'art'];
