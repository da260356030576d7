import { AppConfig } from '../../core/config/AppConfig.ts';
import { D, rowsOf } from '../../core/config/D.ts';
import { image, rich } from '../../ui/kit/elements/basic.ts';
import { nightPanel } from '../../ui/kit/skins/parts.ts';

declare module '../../core/config/D.ts' {
  interface Tables {
    /**
     * `limitGold` is the daily spending limit, in yuan, of the app packages in `limitApk`. It is `USES_GENERAL_LIMIT`
     * if they have no limit of their own.
     */
    rechargeLimit: { limitApk: number[]; limitGold: number };
  }
}

const GENERAL_LIMIT_ID = 34;
const USES_GENERAL_LIMIT = -1;

/** Returns how many yuan a player may spend per day with this app package, or null if no limit is configured. */
function dailyLimit(): number | null {
  const packageLimit = rowsOf(D.rechargeLimit ?? {}).find(({ limitApk }) => limitApk?.includes(AppConfig.ApkID));
  if (packageLimit && packageLimit.limitGold !== USES_GENERAL_LIMIT) return packageLimit.limitGold;
  return D.globalConfig[GENERAL_LIMIT_ID]?.globalInt32 ?? null;
}

/** Rich text with the daily spending limit; empty if there is none. */
export function limitLine(): string {
  const limit = dailyLimit();
  if (limit === null) return '';

  const white = (text: string) => `<color=#FFFFFF>${text}</color>`;
  return `${white('每日充值限制')}<color=#EB8E55>${limit}</color>${white('元，理性消费，健康游戏')}`;
}

/** Elements that show the spending limit in a shop's title bar. */
export const limitParts = {
  'limitPlate@': image(nightPanel(18, 0.6), { at: [-350, 282], size: [420, 40] }),
  'limit@RichText': rich('', { at: [-544, 282], anchor: [0, 0.5], fontSize: 20 }),
} as const;
