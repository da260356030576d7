import { AppConfig } from '../../core/config/AppConfig.ts';
import { D, rowsOf } from '../../core/config/D.ts';
import { image, rich } from '../../ui/kit/elements/basic.ts';
import { nightPanel } from '../../ui/kit/skins/parts.ts';

declare module '../../core/config/D.ts' {
  interface Tables {
    /** A `limitGold` of -1 means that the general limit applies. */
    rechargeLimit: { limitApk: number[]; limitGold: number };
  }
}

const GENERAL = 34;

/** How many yuan a player may spend per day with this app package. */
function limit(): number {
  const own = rowsOf(D.rechargeLimit ?? {}).find(({ limitApk }) => limitApk?.includes(AppConfig.ApkID));
  return own && own.limitGold !== -1 ? own.limitGold : (D.globalConfig[GENERAL]?.globalInt32 ?? 0);
}

/** Rich text with the daily spending limit. The colours of the text and of the number should suit the background. */
export function limitLine(words = '#FFFFFF', number = '#EB8E55'): string {
  const part = (color: string, text: string | number) => `<color=${color}>${text}</color>`;
  return part(words, '每日充值限制') + part(number, limit()) + part(words, '元，理性消费，健康游戏');
}

/** Elements that show the spending limit in a shop's title bar. */
export const limitParts = {
  'limitPlate@': image(nightPanel(18, 0.6), { at: [-350, 282], size: [420, 40] }),
  'limit@RichText': rich('', { at: [-544, 282], anchor: [0, 0.5], fontSize: 20 }),
} as const;
