import { ActiveType } from '../../src/core/constants/ActiveType.ts';
import { MiniGameError } from '../../src/core/constants/miniGames.ts';
import { ActivityAction } from '../../src/core/wire/hall/activities.ts';
import { type DigData, DigType, HOLE_COUNT } from '../../src/hall/activities/minigames/dig/dig.ts';
import type { ActivityKinds, LocalActivity } from '../activity.ts';
import { monthlyPlayerData, today } from '../days.ts';
import { refuse } from '../handler.ts';
import { addItems, type Prop, takeItems } from '../handlers/bagItems.ts';
import { COINS, DIAMONDS, DOUBLE_CARD, MEGAPHONE } from '../items.ts';
import type { Player } from '../Players.ts';
import { randomBelow, randomItem } from '../random.ts';
import { ActivityError } from '../tables/activityErrors.ts';

const { ActTypeDigReward: act_type } = ActiveType;
const HOE = 11121;
/** Goods ids of the hoe: for purchase, and for watching an advertisement. */
const HOE_GOODS = { hoe: 2411, free: 2412 };

const prop = (prop_id: number, prop_num: number): Prop => ({ prop_id, prop_num });
const GRAND_PRIZES = [prop(DIAMONDS, 50), prop(DOUBLE_CARD, 10), prop(20203, 1)];
const SMALL_PRIZES = [
  prop(COINS, 500),
  prop(COINS, 800),
  prop(DOUBLE_CARD, 1),
  prop(COINS, 1200),
  prop(MEGAPHONE, 1),
  prop(DIAMONDS, 5),
  prop(COINS, 2000),
];

interface Pit {
  level: number;
  /** The index of the hole in which this layer's grand prize is buried. */
  grand: number;
  opened: DigData['opened_hole'];
  /** The day on which the player last dug for free. */
  day: number;
}

const pitOf = (player: Player) =>
  monthlyPlayerData<Pit>(player, 'pit', () => ({ level: 1, grand: randomBelow(HOLE_COUNT), opened: [], day: 0 }));
const isWon = ({ opened, grand }: Pit) => opened.at(-1)?.index === grand;
const isLastLayer = ({ level }: Pit) => level === GRAND_PRIZES.length;
const isGameWon = (pit: Pit) => isWon(pit) && isLastLayer(pit);
/** Whether the next dig is free. After the last grand prize, there is no next dig. */
const isDigFree = (pit: Pit) => pit.day < today() && !isGameWon(pit);

const stateOf = (pit: Pit): DigData => ({
  level: pit.level,
  big_gifts: GRAND_PRIZES.map((gift, index) => {
    const level = index + 1;
    return { ...gift, level, pic: '', cost_chu_num: level };
  }),
  opened_hole: pit.opened,
  dig_type: isDigFree(pit) ? DigType.FREE : DigType.FOR_HOES,
  chu_id: HOE,
  goodsid: HOE_GOODS.hoe,
  // Players who have won all prizes need no more hoes until next month.
  ad_id: isGameWon(pit) ? 0 : HOE_GOODS.free,
});

export const activities: LocalActivity[] = [{ act_id: 899, act_type, act_name: '挖宝', scenes: ['HALL'] }];

export const kinds: ActivityKinds = {
  [act_type]: {
    // Called when the client requests the state of the digging game. The first request after a grand prize was won
    // moves the player on to the next layer, if there is one.
    data: (player) => {
      const pit = pitOf(player);
      if (isWon(pit) && !isLastLayer(pit)) {
        Object.assign(pit, { level: pit.level + 1, grand: randomBelow(HOLE_COUNT), opened: [] });
      }
      return stateOf(pit);
    },
    claimable: (player) => Number(isDigFree(pitOf(player))),
    act: (hall, player, { action_type, index = -1 }) => {
      const pit = pitOf(player);
      const isCovered = index >= 0 && index < HOLE_COUNT && !pit.opened.some((hole) => hole.index === index);
      if (action_type !== ActivityAction.DIG || !isCovered || isWon(pit)) return refuse(ActivityError.NO_SUCH_ACTION);

      if (isDigFree(pit)) pit.day = today();
      else if (!takeItems(hall, player, [prop(HOE, pit.level)])) return refuse(MiniGameError.SHORT);

      const prize = index === pit.grand ? GRAND_PRIZES[pit.level - 1]! : randomItem(SMALL_PRIZES);
      const [found = prize] = addItems(hall, player, [prize]);
      pit.opened.push({ ...found, index });

      return { act_data: stateOf(pit) };
    },
  },
};
