declare module '../../../hub.ts' {
  interface Hub {
    gpsManager: typeof gpsManager;
  }
}

/** A place on earth, in degrees. */
interface Gpsdata {
  latitude: number;
  longitude: number;
}

const EARTH_RADIUS = 6378.137;
const radians = (degrees: number) => (degrees * Math.PI) / 180;
const halfSine = (a: number, b: number) => Math.sin((radians(a) - radians(b)) / 2) ** 2;

export const gpsManager = {
  /** Returns the distance between two places along the ground, in meters. */
  getDistance(a: Gpsdata, b: Gpsdata): number {
    const longitudeTerm =
      Math.cos(radians(a.latitude)) * Math.cos(radians(b.latitude)) * halfSine(a.longitude, b.longitude);
    // For places on opposite sides of the earth, rounding errors can lead to slightly more than 1.
    const haversine = Math.min(1, halfSine(a.latitude, b.latitude) + longitudeTerm);
    const kilometres = 2 * Math.asin(Math.sqrt(haversine)) * EARTH_RADIUS;
    // In meters, rounded to one decimal.
    return Math.round(kilometres * 10_000) / 10;
  },
};
