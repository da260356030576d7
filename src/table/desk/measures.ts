/** Half the width of the desk's cloth, and the width of its rim, in units of the 3D scene. */
export const CLOTH_HALF_WIDTH = 1.58;
export const RIM_WIDTH = 0.17;
/** Half the width of the compass in the middle of the table, and the height of its face, in units of the 3D scene. */
export const COMPASS_HALF_WIDTH = 0.376;
export const COMPASS_HEIGHT = 0.07;
