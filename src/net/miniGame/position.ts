import { clock } from '../../engine/clock.ts';
import { log } from '../../engine/log.ts';
import { hub } from '../../hub.ts';
import { formText } from '../http/http.ts';
import { platform } from './platform.ts';

/** The player's position and its address. */
interface GPSType {
  longitude: string;
  latitude: string;
  country: string;
  province: string;
  city: string;
  cityCode: string;
  district: string;
  adCode: string;
  /** When the position was read, in milliseconds. */
  time: string;
}

/** The web service's response to a position. */
interface AddressReply {
  regeocode: {
    addressComponent: {
      country: string;
      province: string;
      city: string;
      citycode: string | number;
      district: string;
      adcode: string;
    };
  };
}

/** The system of coordinates that Chinese maps use. */
const COORDINATE_SYSTEM = 'gcj02';

/** Web service that returns the address of a position. Its URL and key are set when the client is built. */
const addressService = {
  url: import.meta.env?.VITE_ADDRESS_SERVICE ?? '',
  key: import.meta.env?.VITE_ADDRESS_KEY ?? '',
};

/**
 * Returns the player's position with its address. Returns null outside the mini-game platform, if the player doesn't
 * allow it, or if the address is unknown.
 */
export async function getGPS(): Promise<GPSType | null> {
  const api = platform();
  if (!api) return null;

  try {
    const { longitude, latitude } = await new Promise<{ longitude: number; latitude: number }>((success, fail) => {
      api.getFuzzyLocation({ type: COORDINATE_SYSTEM, success, fail });
    });
    const response = await getAdCode(longitude, latitude);
    // Without a response, this throws an error, which is handled below.
    const address = response!.regeocode.addressComponent;

    return {
      longitude: String(longitude),
      latitude: String(latitude),
      country: address.country,
      province: address.province,
      city: address.city,
      cityCode: String(address.citycode),
      district: address.district,
      adCode: address.adcode,
      time: String(clock.now()),
    };
  } catch (error) {
    log.warn('gps返回结果=', error);
    return null;
  }
}

/** Requests the address of a position from the web service. */
function getAdCode(longitude: number, latitude: number): Promise<AddressReply | null> {
  const { url, key } = addressService;
  return hub.httpHelper.request(`${url}?${formText({ key, location: `${longitude},${latitude}` })}`);
}
