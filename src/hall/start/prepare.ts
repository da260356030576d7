import { AppConfig } from '../../core/config/AppConfig.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { wordFilter } from '../../core/text/WordFilter.ts';
import { dovTools } from '../../core/tools/DovTools.ts';
import { readyToShow } from '../../engine/assets/preloading.ts';
import { clock } from '../../engine/clock.ts';
import { protectedStore } from '../../engine/protectedStore.ts';
import { hub } from '../../hub.ts';

const UNKNOWN_CITY = '未知';
const DRAW_DELAY = 2500;

/**
 * Prepares everything that the login screen needs in addition to the configuration tables. A failure here doesn't stop
 * the start.
 */
export const prepareLogin = (): Promise<unknown> =>
  Promise.all([loadWordFilter(), findCity(), drawLogin(), protectedStore.answered()]);

/** Draws the login screen before it is shown, so that it appears complete. */
async function drawLogin(): Promise<void> {
  const login = await hub.uiManager.getUiFrmPromise('uiLoginMain');
  if (login) await readyToShow(login.node);
}

/** Prepares the hall while the player is looking at the login screen. */
export async function prepareHall(): Promise<void> {
  await hub.addFeatures();
  const main = await hub.uiManager.getUiFrmPromise('UiHallMain');
  clock.after(DRAW_DELAY, () => {
    if (main?.isValid) void readyToShow(main.node);
  });
}

async function loadWordFilter(): Promise<void> {
  const text = await hub.remoteAssetsHelper.load_res('ab_rule://word', '.txt');
  if (typeof text === 'string') wordFilter.initMap(text.split(','));
}

/** Looks up the player's city by IP address; gives up after 2 s. */
async function findCity(): Promise<void> {
  const ip = dovTools.getQuery('ip');
  const location = AppConfig.HTTPIP
    ? await hub.httpHelper.getHttpJson(`${AppConfig.HTTPIP}/json${ip && `?ip=${encodeURIComponent(ip)}`}`, null, 2)
    : null;
  const { province = '', city = '', area = '' } = typeof location === 'object' && location ? location : {};
  globalData.ip_info = { province, city, area };
  hub.httpHelper.ipData = { city: city || province || UNKNOWN_CITY };
}
