/** The desk in its own units: half the width of the cloth, and the width of the rim. */
export const CLOTH = 1.58;
export const RIM = 0.17;
/** Half the width of the compass, and the height of its face. */
export const COMPASS = 0.376;
export const COMPASS_TOP = 0.07;
