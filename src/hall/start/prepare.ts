import { AppConfig } from '../../core/config/AppConfig.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { wordFilter } from '../../core/text/WordFilter.ts';
import { dovTools } from '../../core/tools/DovTools.ts';
import { readyToShow } from '../../engine/assets/expected.ts';
import { clock } from '../../engine/clock.ts';
import { protectedStore } from '../../engine/protectedStore.ts';
import { hub } from '../../hub.ts';

const UNKNOWN = '未知';
const CALM = 2500;

/** What has to be there beside the tables before the login screen opens. None of it can fail the start. */
export const prepareLogin = (): Promise<unknown> =>
  Promise.all([loadWords(), findPlace(), drawLogin(), protectedStore.answered()]);

/** The login screen shall open whole. */
async function drawLogin(): Promise<void> {
  const login = await hub.uiManager.getUiFrmPromise('uiLoginMain');
  if (login) await readyToShow(login.node);
}

/** While the player reads the login screen. */
export async function prepareHall(): Promise<void> {
  await hub.addFeatures();
  const main = await hub.uiManager.getUiFrmPromise('UiHallMain');
  clock.after(CALM, () => {
    if (main?.isValid) void readyToShow(main.node);
  });
}

async function loadWords(): Promise<void> {
  const text = await hub.remoteAssetsHelper.load_res('ab_rule://word', '.txt');
  if (typeof text === 'string') wordFilter.initMap(text.split(','));
}

/** The player's city by his address on the net, at most 2 s. */
async function findPlace(): Promise<void> {
  const ip = dovTools.getQuery('ip');
  const place = AppConfig.HTTPIP
    ? await hub.httpHelper.getHttpJson(`${AppConfig.HTTPIP}/json${ip && `?ip=${encodeURIComponent(ip)}`}`, null, 2)
    : null;
  const { province = '', city = '', area = '' } = typeof place === 'object' && place ? place : {};
  globalData.ip_info = { province, city, area };
  hub.httpHelper.ipData = { city: city || province || UNKNOWN };
}
