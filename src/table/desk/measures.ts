/** The desk in its own units: half of the cloth, and how wide the rim is. */
export const CLOTH = 1.58;
export const RIM = 0.17;
/** Half of the compass, and the height of its face. */
export const COMPASS = 0.376;
export const COMPASS_TOP = 0.07;
