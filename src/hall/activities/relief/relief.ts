import { currencyOfType, displayedAmount } from '../../../core/config/currencies.ts';
import { D } from '../../../core/config/D.ts';
import { format, numberFormat } from '../../../core/tools/numbers.ts';
import { canShare } from '../../../core/tools/shareFor.ts';
import { sum } from '../../../core/tools/sum.ts';
import { SharePointType, share_type } from '../../../net/share/SharePointType.ts';

/** The kinds of relief coins that can be claimed now (`state`). With any other value, there is nothing to claim. */
export const ReliefState = { CLAIM: 1, EXTRA: 2 } as const;
/** What the player does to get a multiple of the relief coins (`advert`). */
export const MultiplyBy = { NO: 0, ADVERT: 1, SHARE: 2 } as const;

/** A number of extra claims of relief coins. Each requires watching an advertisement (`is_extra` is 1) or sharing. */
export interface ExtraClaim {
  /** How many extra claims of relief coins were granted. */
  advert_extra: number;
  /**
   * How many of the extra claims the player has used, and whether they require an advertisement (1) or sharing (0).
   * Either field may be missing instead of 0.
   */
  use_extra?: number;
  is_extra?: number;
}

export interface ReliefData {
  state: number;
  advert: number;
  multiple: number;
  is_extra: number;
  extra?: ExtraClaim[];
  receive_num: number;
  /** How many more times the player can claim relief coins today, including the extra claims. */
  residue_degree: number;
  /** The `ruletype` of the relief's currency. */
  currency: number;
  /** The amount that the player's VIP level adds to the relief coins. */
  vip_value: number;
  vip_times: number;
  times_limit: number;
  /** Players whose balance is below this amount may claim relief coins. */
  threshold: number;
}

const isAdvert = ({ is_extra }: ExtraClaim) => is_extra === 1;
const claimsLeft = ({ advert_extra, use_extra = 0 }: ExtraClaim) => advert_extra - use_extra;

/** Returns the first extra claim of this kind that hasn't been used up, or null if there is none. */
export function nextExtraClaim({ extra = [] }: ReliefData, kind: 'advert' | 'share') {
  const requiresAdvert = kind === 'advert';
  const extra_index = extra.findIndex((grant) => isAdvert(grant) === requiresAdvert && claimsLeft(grant) > 0);
  if (extra_index < 0) return null;

  const grant = extra[extra_index]!;
  return { extra_index, is_extra: grant.is_extra ?? 0, left: claimsLeft(grant) };
}

/** Identifies where in the game the relief is shared from. */
export const SHARE_SOURCE = { point: SharePointType.type_22, type: share_type.type_9 } as const;

/**
 * Returns whether the player can claim relief coins now. Claims that require sharing don't count where sharing isn't
 * possible.
 */
export function canClaim(data: ReliefData): boolean {
  if (data.state === ReliefState.CLAIM) return true;
  if (data.state !== ReliefState.EXTRA) return false;
  const hasAdvertClaim = nextExtraClaim(data, 'advert') !== null;
  const hasShareClaim = canShare(SHARE_SOURCE) && nextExtraClaim(data, 'share') !== null;
  return hasAdvertClaim || hasShareClaim;
}

/**
 * Returns how many more times the player can claim relief coins today. Like `canClaim`, this leaves out claims that
 * require sharing where sharing isn't possible.
 */
export function claimsLeftToday({ residue_degree, extra = [] }: ReliefData): number {
  if (canShare(SHARE_SOURCE)) return residue_degree;
  const shareClaims = extra.filter((grant) => !isAdvert(grant)).map(claimsLeft);
  return Math.max(0, residue_degree - sum(shareClaims));
}

/** Returns the amount of relief that the player gets if it is multiplied by `times`. */
export function amountText(data: ReliefData, times: number): string {
  return numberFormat(displayedAmount(data.receive_num * times, currencyOfType(data.currency)));
}

const highlight = (text: string | number) => `<color=#C2352A>${text}</color>`;

/**
 * Describes the bonus of the player's VIP level. If there is no bonus or the level is 0, it tells the player that VIP
 * levels add one.
 */
export function vipText(data: ReliefData, level: number, times: number): string {
  const unit = currencyOfType(data.currency).name;
  if (data.vip_value <= 0 || level <= 0) return `升级贵族多送${highlight(unit)}`;
  const bonus = format(displayedAmount(data.vip_value * times, currencyOfType(data.currency)));
  return `贵族${highlight(level)}多送${highlight(bonus)}${unit}`;
}

/**
 * The row of `Client_Config` that says when claims count as unlimited: if `times_limit` reaches its number, its text is
 * shown instead of the number of claims left.
 */
const LIMIT_ROW = 26;

/** Returns a text with the number of regular claims of relief coins that are left today. */
export function countText(data: ReliefData, vipLevel: number): string {
  const { globalInt32: limit, globalString: unlimitedText } = D.Client_Config[LIMIT_ROW] ?? {};
  const isUnlimited = !!limit && data.times_limit >= limit;
  if (isUnlimited && unlimitedText) return unlimitedText;

  // The number of claims left includes the extra ones, which aren't shown here.
  const { residue_degree: allClaimsLeft, extra: extraClaims } = data;
  const extraCount = (extraClaims ?? []).reduce((sum, { advert_extra: count }) => sum + count, 0);
  // `|| 0` replaces NaN, which results if the server leaves out one of the numbers.
  const remaining = Math.max(0, allClaimsLeft - extraCount) || 0;

  if (vipLevel <= 0) return `剩余${remaining}次`;
  // Names the VIP level only if it adds claims.
  return data.vip_times > 0 ? `贵族${vipLevel}剩${remaining}次` : `剩${remaining}次`;
}
