import { AppConfig } from '../../core/config/AppConfig.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { wordFilter } from '../../core/text/WordFilter.ts';
import { sleep } from '../../core/timers/sleep.ts';
import { dovTools } from '../../core/tools/DovTools.ts';
import { readyToShow } from '../../engine/assets/preloading.ts';
import { protectedStore } from '../../engine/protectedStore.ts';
import { withTimeout } from '../../engine/withTimeout.ts';
import { hub } from '../../hub.ts';

const UNKNOWN_CITY = '未知';
/** How long to wait before drawing the hall, in milliseconds, so that the login screen can open smoothly. */
const DRAW_DELAY = 2500;
const CITY_TIMEOUT_SECONDS = 2;

/**
 * Prepares what has to be ready when the login screen opens, except for the configuration tables. A failure here
 * doesn't stop the start.
 */
export const prepareLogin = (): Promise<unknown> =>
  Promise.all([loadWordFilter(), findCity(), drawLogin(), protectedStore.waitUntilRead()]);

/** Draws the login screen before it is shown, so that it appears complete. */
async function drawLogin(): Promise<void> {
  const login = await hub.uiManager.getUiFrmPromise('uiLoginMain');
  if (login) await readyToShow(login.node);
}

/** Prepares the hall while the player is looking at the login screen. */
export async function prepareHall(): Promise<void> {
  await hub.addFeatures();
  const main = await hub.uiManager.getUiFrmPromise('UiHallMain');
  await sleep(DRAW_DELAY);
  if (main?.isValid) await readyToShow(main.node);
}

async function loadWordFilter(): Promise<void> {
  const text = await hub.remoteAssetsHelper.load_res('ab_rule://word', '.txt');
  // Text editors end a file with a line break, which doesn't belong to the last word.
  if (typeof text === 'string') wordFilter.initMap(text.trimEnd().split(','));
}

/** Looks up the player's city by their IP address. */
async function findCity(): Promise<void> {
  // The mini-game platform's own time limit for requests is much longer.
  const lookup = AppConfig.HTTPIP ? requestLocation() : Promise.resolve(null);
  const location = await withTimeout(lookup, 1000 * CITY_TIMEOUT_SECONDS).catch(() => null);
  const isFound = typeof location === 'object' && !!location;
  const { province = '', city = '', area = '' } = isFound ? location : {};

  globalData.store({ ip_info: { province, city, area } });
  hub.httpHelper.ipData = { city: city || province || UNKNOWN_CITY };
}

/** Requests the location of the player's IP address, or of the one in the page's address, which is for tests. */
function requestLocation(): Promise<{ province?: string; city?: string; area?: string } | null> {
  const testIp = dovTools.getQuery('ip');
  const query = testIp && `?ip=${encodeURIComponent(testIp)}`;
  return hub.httpHelper.getHttpJson(`${AppConfig.HTTPIP}/json${query}`, null, CITY_TIMEOUT_SECONDS);
}
