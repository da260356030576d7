/** The desk in its own units: half the width of the cloth, and the width of the rim. */
export const CLOTH_HALF_WIDTH = 1.58;
export const RIM_WIDTH = 0.17;
/** Half the width of the compass, and the height of its face. */
export const COMPASS_HALF_WIDTH = 0.376;
export const COMPASS_HEIGHT = 0.07;
