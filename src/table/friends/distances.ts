import { hub } from '../../hub.ts';

/** A player's position: longitude and latitude in hundred-thousandths of a degree. */
interface GpsPosition {
  gps_x: number;
  gps_y: number;
}

const UNITS_PER_DEGREE = 100_000;
const CLOSE_METRES = 50;
const KILOMETRE = 1000;

/**
 * Converts a player's position to degrees. Returns null if the position is out of range or 0, 0, which means unknown.
 */
function toDegrees({ gps_x, gps_y }: GpsPosition) {
  const longitude = gps_x / UNITS_PER_DEGREE;
  const latitude = gps_y / UNITS_PER_DEGREE;
  const isInRange = Math.abs(longitude) <= 180 && Math.abs(latitude) <= 90;
  const isUnknown = longitude === 0 && latitude === 0;
  return isInRange && !isUnknown ? { longitude, latitude } : null;
}

export const hasPosition = (place: GpsPosition): boolean => !!toDegrees(place);

/**
 * Returns the distance between two players as text. The text is red if the players are so close that they might sit
 * together and cheat.
 */
export function distanceBetween(first: GpsPosition, second: GpsPosition): { words: string; color: string } {
  const from = toDegrees(first);
  const to = toDegrees(second);
  if (!from || !to) return { words: '未知', color: '#D8D7CE' };

  const metres = hub.gpsManager.getDistance(from, to);
  const words = metres >= KILOMETRE ? `${(metres / KILOMETRE).toFixed(2)}km` : `${Math.round(metres)}m`;
  const areClose = metres < CLOSE_METRES;
  return { words, color: areClose ? '#FD1037' : '#66F13C' };
}
