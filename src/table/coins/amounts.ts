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
const roomCurrency = () =>
  globalData.isSongJingGame() ? BATTLE_CURRENCY : globalData.isSuibeiRule() ? SECOND_CURRENCY : COINS;

export const formatAmount = (value: number): string =>
  `${value < 0 ? '-' : ''}${roomCurrency().write(Math.abs(value))}`;

export const formatWithCurrency = (value: number): string => formatAmount(value) + roomCurrency().name;

/** The amount with its sign; 0 has none. */
export const formatSigned = (score: number): string => `${score > 0 ? '+' : ''}${formatAmount(score)}`;

/** The result of a hand: coins in full, other currencies in their usual format. */
export const formatHandResult = (score: number): string =>
  roomCurrency() === COINS ? `${score > 0 ? '+' : ''}${score.toLocaleString('en')}` : formatSigned(score);

export const currencyIcon = (): string => roomCurrency().icon;
