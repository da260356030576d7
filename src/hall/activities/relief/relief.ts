import { D } from '../../../core/config/D.ts';
import { globalData } from '../../../core/state/GlobalData.ts';
import { format, numberFormat } from '../../../core/tools/numbers.ts';
import { canShare } from '../../../core/tools/shareFor.ts';
import { SharePointType, share_type } from '../../../net/share/SharePointType.ts';

/** Values of `state`. With any other value, nothing can be claimed now. */
export const ReliefState = { CLAIM: 1, EXTRA: 2 } as const;
/** How a claim can be multiplied. */
export const Doubled = { NO: 0, ADVERT: 1, SHARE: 2 } as const;

/** Extra claims, each after an advertisement (`is_extra` 1) or after sharing. */
interface Grant {
  advert_extra: number;
  /** How many of these claims have been used; missing if none have. `is_extra` is missing for claims after sharing. */
  use_extra?: number;
  is_extra?: number;
}

export interface ReliefData {
  state: number;
  advert: number;
  multiple: number;
  is_extra: number;
  extra?: Grant[];
  receive_num: number;
  /** The number of claims left, including the extra ones. */
  residue_degree: number;
  /** 1 for the second currency. */
  currency: number;
  /** The amount that the VIP level adds. */
  vip_value: number;
  vip_times: number;
  times_limit: number;
  /** Players who have less than this may claim. */
  threshold: number;
}

const isAdvert = ({ is_extra }: Grant) => is_extra === 1;
const left = ({ advert_extra, use_extra = 0 }: Grant) => advert_extra - use_extra;

/** Returns the first extra claim of this kind, or null if there is none. */
export function grantFor({ extra = [] }: ReliefData, byAdvert: boolean) {
  const extra_index = extra.findIndex((grant) => isAdvert(grant) === byAdvert && left(grant) > 0);
  const grant = extra[extra_index];
  return grant ? { extra_index, is_extra: grant.is_extra ?? 0, left: left(grant) } : null;
}

const isSecond = ({ currency }: ReliefData) => currency === 1;
const unitOf = (data: ReliefData) => (isSecond(data) ? '穗贝' : '金币');

/** Identifies where in the game the relief is shared from. */
export const SHARED = { point: SharePointType.type_22, type: share_type.type_9 } as const;

/** Whether anything can be claimed now. Claims that require sharing don't count where sharing isn't possible. */
export function canClaim(data: ReliefData): boolean {
  if (data.state !== ReliefState.EXTRA) return data.state === ReliefState.CLAIM;
  return !!grantFor(data, true) || (canShare(SHARED) && !!grantFor(data, false));
}

export function amountText(data: ReliefData, times: number): string {
  return numberFormat(data.receive_num * times * (isSecond(data) ? globalData.ratio : 1));
}

const gold = (text: string | number) => `<color=#C2352A>${text}</color>`;

/** Describes the bonus of the VIP level, which counts from 1. */
export function vipText(data: ReliefData, level: number, times: number): string {
  const unit = unitOf(data);
  if (data.vip_value <= 0 || level <= 0) return `升级贵族多送${gold(unit)}`;
  return `贵族${gold(level)}多送${gold(format(data.vip_value * times, 2, isSecond(data) ? 2 : 1))}${unit}`;
}

/**
 * The row of `Client_Config` with a limit, and with the text that replaces the count if `times_limit` reaches that
 * limit.
 */
const LIMIT = 26;

export function countText(data: ReliefData, level: number): string {
  const { globalInt32: limit, globalString: words } = D.Client_Config[LIMIT] ?? {};
  if (limit && words && data.times_limit >= limit) return words;
  const further = (data.extra ?? []).reduce((sum, { advert_extra }) => sum + advert_extra, 0);
  const rest = Math.max(0, data.residue_degree - further) || 0;
  if (level <= 0) return `剩余${rest}次`;
  return data.vip_times > 0 ? `贵族${level}剩${rest}次` : `剩${rest}次`;
}
