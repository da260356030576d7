import { globalData } from '../../core/state/GlobalData.ts';
import { dovTools } from '../../core/tools/DovTools.ts';
import { hub } from '../../hub.ts';

const COINS = { name: '金币', icon: 'art://item-coin', write: (value: number) => dovTools.format(value) };
const SECOND_CURRENCY = {
  name: '穗贝',
  icon: 'art://item-crystal',
  write: (value: number) => dovTools.format(value, 2, 2),
};
const BATTLE_CURRENCY = {
  name: '松晶',
  icon: 'art://item-crystal-pile',
  write: (value: number) => hub.BattleUtils.numToTxtForM(value),
};

/** The currency that the room is played for. */
const currency = () =>
  globalData.isSongJingGame() ? BATTLE_CURRENCY : globalData.isSuibeiRule() ? SECOND_CURRENCY : COINS;

export const amount = (value: number): string => `${value < 0 ? '-' : ''}${currency().write(Math.abs(value))}`;

export const withCurrency = (value: number): string => amount(value) + currency().name;

/** The amount with its sign; 0 has none. */
export const signed = (score: number): string => `${score > 0 ? '+' : ''}${amount(score)}`;

/** The result of a hand: coins in full, other currencies in their usual format. */
export const sumOf = (score: number): string =>
  currency() === COINS ? `${score > 0 ? '+' : ''}${score.toLocaleString('en')}` : signed(score);

export const currencyIcon = (): string => currency().icon;
