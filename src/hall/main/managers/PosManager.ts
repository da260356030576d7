import { Hall } from '../../../core/wire/hallMessages.ts';
import { env } from '../../../engine/env.ts';
import { hub } from '../../../hub.ts';
import { request } from '../../../net/request.ts';

declare module '../../../hub.ts' {
  interface Hub {
    posManager: PosManager;
  }
}

/** A place on earth: its coordinates in degrees, and the code of the district. */
interface Position {
  longitude: string;
  latitude: string;
  adCode: string;
}

/**
 * Used instead of the player's position outside the mini-game platform, because the client can't ask for the real one
 * there.
 */
const DEFAULT_POSITION: Position = { longitude: '114.34253', latitude: '30.49984', adCode: '420111' };
const UNITS_PER_DEGREE = 1_000_000;

/** Uploads the player's position, so that friend rooms can show how far the players are from each other. */
export class PosManager {
  posData: Position | null = null;

  updatePosition({ lon, lat, location }: { lon: number; lat: number; location: number }) {
    return request(Hall.reportLocation, {
      lon: Math.floor(lon * UNITS_PER_DEGREE),
      lat: Math.floor(lat * UNITS_PER_DEGREE),
      location,
    });
  }

  /** `onUploaded` is only called if there is a position, because the player may refuse to share it. */
  async getPosAndUpload(onUploaded: () => void): Promise<void> {
    const position = env.miniGame ? await hub.miniGame.getGps() : DEFAULT_POSITION;
    if (!position) return;
    this.posData = position;
    const { longitude, latitude, adCode } = position;
    await this.updatePosition({ lon: Number(longitude), lat: Number(latitude), location: Number(adCode) });
    onUploaded();
  }
}
