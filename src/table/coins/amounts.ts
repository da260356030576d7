import { globalData } from '../../core/state/GlobalData.ts';
import { dovTools } from '../../core/tools/DovTools.ts';

/** A sum in what the room is played for. */
export const amount = (value: number): string =>
  globalData.isSuibeiRule() ? dovTools.format(value, 2, 2) : dovTools.format(value);

export const withCurrency = (value: number): string => `${amount(value)}${globalData.isSuibeiRule() ? '穗贝' : '金币'}`;

/** With its sign; 0 has none. */
export const signed = (score: number): string => `${score > 0 ? '+' : score < 0 ? '-' : ''}${amount(Math.abs(score))}`;

export const currencyIcon = (): string => (globalData.isSuibeiRule() ? 'art://item-crystal' : 'art://item-coin');
