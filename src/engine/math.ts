export interface Vec2 {
  x: number;
  y: number;
}

export interface Vec3 extends Vec2 {
  z: number;
}

/** Sixteen numbers, column by column. */
export type Matrix = Float64Array;

interface Transform {
  position: Vec3;
  /** Degrees about each axis, applied in the order x, z, y. */
  rotation: Vec3;
  scale: Vec3;
}

const RADIANS_PER_DEGREE = Math.PI / 180;

export const lerp = (from: number, to: number, progress: number): number => from + (to - from) * progress;
export const clamp = (value: number, low: number, high: number): number => Math.min(Math.max(value, low), high);

/** Writes the matrix of a transform. `local` holds position, rotation in degrees and scale, three numbers each. */
export function composeInto(out: Matrix, local: ArrayLike<number>): void {
  const angleX = local[3]! * RADIANS_PER_DEGREE;
  const angleY = local[4]! * RADIANS_PER_DEGREE;
  const angleZ = local[5]! * RADIANS_PER_DEGREE;
  const [scaleX, scaleY, scaleZ] = [local[6]!, local[7]!, local[8]!];
  const [cosX, sinX] = [Math.cos(angleX), Math.sin(angleX)];
  const [cosY, sinY] = [Math.cos(angleY), Math.sin(angleY)];
  const [cosZ, sinZ] = [Math.cos(angleZ), Math.sin(angleZ)];

  // The first three columns say where the x, y and z axes point after the rotation. Their lengths are the scale.
  out[0] = cosY * cosZ * scaleX;
  out[1] = sinZ * scaleX;
  out[2] = -sinY * cosZ * scaleX;
  out[3] = 0;

  out[4] = (sinY * sinX - cosY * sinZ * cosX) * scaleY;
  out[5] = cosZ * cosX * scaleY;
  out[6] = (sinY * sinZ * cosX + cosY * sinX) * scaleY;
  out[7] = 0;

  out[8] = (cosY * sinZ * sinX + sinY * cosX) * scaleZ;
  out[9] = -cosZ * sinX * scaleZ;
  out[10] = (cosY * cosX - sinY * sinZ * sinX) * scaleZ;
  out[11] = 0;

  // The last column is the position.
  out[12] = local[0]!;
  out[13] = local[1]!;
  out[14] = local[2]!;
  out[15] = 1;
}

/** Multiplies two matrices: out = a · b. The result may overwrite `b`, but not `a`. */
export function multiplyInto(out: Matrix, a: Matrix, b: Matrix): void {
  // `column` is the index at which a column begins. Each column of the result only depends on the same column of `b`.
  for (let column = 0; column < 16; column += 4) {
    const [x, y, z, w] = [b[column]!, b[column + 1]!, b[column + 2]!, b[column + 3]!];
    for (let row = 0; row < 4; row++) {
      out[column + row] = a[row]! * x + a[row + 4]! * y + a[row + 8]! * z + a[row + 12]! * w;
    }
  }
}

/** Applies a matrix without perspective to a point. */
export function transformPoint(m: Matrix, p: Vec3): Vec3 {
  return {
    x: m[0]! * p.x + m[4]! * p.y + m[8]! * p.z + m[12]!,
    y: m[1]! * p.x + m[5]! * p.y + m[9]! * p.z + m[13]!,
    z: m[2]! * p.x + m[6]! * p.y + m[10]! * p.z + m[14]!,
  };
}

/** Returns the inverse of a matrix without perspective. A matrix that can't be inverted gives zeros, never NaN. */
export function invert(m: Matrix): Matrix {
  // The part that rotates and scales has three rows: a b c, d e f, and g h i.
  const [a, b, c, d, e, f, g, h, i] = [m[0]!, m[4]!, m[8]!, m[1]!, m[5]!, m[9]!, m[2]!, m[6]!, m[10]!];
  const determinant = a * (e * i - f * h) - b * (d * i - f * g) + c * (d * h - e * g);
  const inverseDeterminant = determinant === 0 ? 0 : 1 / determinant;
  const out = new Float64Array(16);

  out[0] = (e * i - f * h) * inverseDeterminant;
  out[4] = (c * h - b * i) * inverseDeterminant;
  out[8] = (b * f - c * e) * inverseDeterminant;
  out[1] = (f * g - d * i) * inverseDeterminant;
  out[5] = (a * i - c * g) * inverseDeterminant;
  out[9] = (c * d - a * f) * inverseDeterminant;
  out[2] = (d * h - e * g) * inverseDeterminant;
  out[6] = (b * g - a * h) * inverseDeterminant;
  out[10] = (a * e - b * d) * inverseDeterminant;

  // The position of the inverse is the negative old one, rotated and scaled by the values above.
  out[12] = -(out[0] * m[12]! + out[4] * m[13]! + out[8] * m[14]!);
  out[13] = -(out[1] * m[12]! + out[5] * m[13]! + out[9] * m[14]!);
  out[14] = -(out[2] * m[12]! + out[6] * m[13]! + out[10] * m[14]!);
  out[15] = 1;

  return out;
}

/** Returns the determinant of the part of a matrix that rotates and scales. */
const determinantOf = (m: Matrix): number =>
  m[0]! * (m[5]! * m[10]! - m[9]! * m[6]!) -
  m[4]! * (m[1]! * m[10]! - m[9]! * m[2]!) +
  m[8]! * (m[1]! * m[6]! - m[5]! * m[2]!);

/** Returns the position, rotation and scale that `composeInto` would turn into this matrix. */
export function decompose(m: Matrix): Transform {
  // The first three columns are the rotated axes, and their lengths are the scale.
  const isMirrored = determinantOf(m) < 0;
  const scaleX = Math.hypot(m[0]!, m[1]!, m[2]!) * (isMirrored ? -1 : 1);
  const scaleY = Math.hypot(m[4]!, m[5]!, m[6]!);
  const scaleZ = Math.hypot(m[8]!, m[9]!, m[10]!);

  // Each value is divided by the scale, unless that is 0, which leaves only the rotation.
  const sinZ = clamp(m[1]! / (scaleX || 1), -1, 1);
  const angleZ = Math.asin(sinZ);

  let angleX = 0;
  let angleY: number;
  const isGimbalLocked = Math.abs(sinZ) > 1 - 1e-9;
  if (isGimbalLocked) {
    // If z is 90° or -90°, x and y rotate about the same axis, so the whole rotation is assigned to y.
    angleY = Math.atan2(m[8]!, m[10]!);
  } else {
    angleX = Math.atan2(-m[9]! / (scaleZ || 1), m[5]! / (scaleY || 1));
    angleY = Math.atan2(-m[2]! / (scaleX || 1), m[0]! / (scaleX || 1));
  }

  return {
    position: { x: m[12]!, y: m[13]!, z: m[14]! },
    rotation: {
      x: angleX / RADIANS_PER_DEGREE,
      y: angleY / RADIANS_PER_DEGREE,
      z: angleZ / RADIANS_PER_DEGREE,
    },
    scale: { x: scaleX, y: scaleY, z: scaleZ },
  };
}
