import { globalData } from '../../core/state/GlobalData.ts';
import { hub } from '../../hub.ts';
import { AudioName } from '../../ui/audio/AudioName.ts';
import { mjTools } from '../mjTools.ts';
import type { common } from '../protocol/common.ts';
import type { MessageOf } from '../protocol/TableMessages.ts';
import type { mjClientBase } from './mjClientBase.ts';

type Message<Id> = MessageOf<typeof common, Id>;

const RAISES = ['bula', 'la1', 'la2'];

function callOut(site: number, sign: string | undefined): void {
  if (sign) void hub.uiManager.get_loaded_ui('UiGameMain')?.show_sign(mjTools.site_2_index(site), sign);
}

/** 301: whoever is not the banker may raise the stake. */
export async function askForRaise(client: mjClientBase, { la_num }: Message<301>): Promise<void> {
  hub.AudioHelper.Self?.playClip(AudioName.oper_show);
  const piao = await new Promise<number>((answer) => {
    hub.uiManager.getUiFrm('UiGameLazhuang', (form) => form.show(la_num, answer));
  });
  client.sendRequest(301, { pSite: globalData.mySite, piao });
}

/** 315: what everybody has chosen. */
export function showRaises(_client: mjClientBase, { piaoArr }: Message<315>): void {
  hub.uiManager.HideFrm('UiGameLazhuang');
  for (const [site, raise] of piaoArr.entries()) callOut(site, RAISES[raise]);
}

/** 320: the banker may stay. */
export async function askBanker(client: mjClientBase): Promise<void> {
  const stays = await new Promise<number | null>((answer) => {
    hub.uiManager.getUiFrm('uigamezhuangselect', (form) => form.show(answer));
  });
  if (stays !== null) client.sendRequest(320, { site: globalData.mySite, zuozhuangflag: stays });
}

/** 321: his answer. */
export function hearBanker({ data }: mjClientBase, { zuozhuangflag }: Message<321>): void {
  hub.uiManager.HideFrm('uigamezhuangselect');
  callOut(data.currZhuangSite, zuozhuangflag ? 'zuozhuang' : 'buzuo');
}
