import { battleRoom } from '../../src/battleroom/model/BattleRoomConfig.ts';
import { ActiveType } from '../../src/core/constants/ActiveType.ts';
import { BATTLE_ROOM_GAME } from '../../src/core/constants/GameScence.ts';
import { SCENE_TYPE } from '../../src/core/constants/SCENE_TYPE.ts';
import { Hall } from '../../src/core/wire/hallMessages.ts';
import type { Envelope } from '../../src/services/activity/buttonLook.ts';
import type { ActivityKinds, LocalActivity } from '../activity.ts';
import { refuse } from '../handler.ts';
import { addItems } from '../handlers/bagItems.ts';
import { type Player, playerData } from '../Players.ts';
import { drawRow } from '../random.ts';
import { rewardOf } from '../rewards.ts';
import { ActivityError } from '../tables/activityErrors.ts';
import { godBeastRoom } from '../tables/godBeastRoom.ts';
import { rewardConfig } from '../tables/rewardConfig.ts';

const { ActTypePaiJuHongbaoNew: act_type } = ActiveType;

/** Lower than those of all offers after a hand, because only the first one opens, and the red envelope is a gift. */
const ACTIVITY_ID = 1070;
/** How many hands a player has to play before they may turn over a card with a reward. */
const HANDS_PER_CARD = 3;
/**
 * The ids of the rewards behind the three cards of each step, the best first. In each step, the player turns over one
 * card; after the last step, the first one follows again.
 */
const STEP_REWARDS = [
  [331, 332, 333],
  [334, 335, 336],
];
/** Cumulative chances of the three rewards behind a player's card, in percent. */
const CHANCES = [15, 65, 100];

/**
 * The player's progress in each room. The battle rooms share one entry, because after a reload their tables don't know
 * which of these rooms they are in.
 */
const statesOf = (player: Player) =>
  playerData<Record<string, { step: number; hands: number }>>(player, 'handEnvelopes', () => ({}));

function stateOf(player: Player, room: string | undefined) {
  const states = statesOf(player);
  // A player who has returned to the hall is in no room. There, they can turn over a card that they left at a table.
  const isInRoom = Number(room) > 0;
  const waitingCard = isInRoom ? undefined : Object.values(states).find((state) => handsLeft(state) === 0);
  if (waitingCard) return waitingCard;

  const key = battleRoom(Number(room)) ? 'battle' : room || '0';
  states[key] ??= { step: 0, hands: 0 };
  return states[key];
}

const handsLeft = ({ hands }: { hands: number }) => Math.max(0, HANDS_PER_CARD - hands);

const pictureOf = (rewardId: number) =>
  rewardConfig.rows.find(({ reward_id }) => reward_id === rewardId)?.reward_icon ?? '';

/** Returns whether players can turn over reward cards in this room. Rooms with the divine beasts don't have them. */
const isOfferedIn = (room: number) => !godBeastRoom.rows.some(({ roomid }) => roomid === room);

export const activities: LocalActivity[] = [
  {
    act_id: ACTIVITY_ID,
    act_type,
    act_name: '牌局红包',
    scenes: ['AFTER_HAND', 'BACK_IN_HALL', 'COIN_TABLE', 'SETTLEMENT'],
    isForRoom: isOfferedIn,
    // Players who have closed the window without turning over a card are only asked again after three more hands. Until
    // then, a button at the table opens it.
    isDue: (player, scene, room) =>
      scene !== SCENE_TYPE.AFTER_HAND || stateOf(player, room).hands % HANDS_PER_CARD === 0,
  },
];

export const kinds: ActivityKinds = {
  [act_type]: {
    data: (player, _activity, { fields: { room_id } }): Envelope => {
      const { step } = stateOf(player, room_id);
      const reward_list = STEP_REWARDS.map((gifts) => ({
        gifts: gifts.map((gift_id) => ({ gift_id })),
        url: pictureOf(gifts[0]!),
      }));
      return { reward_list, step, remain_count: handsLeft(stateOf(player, room_id)) };
    },
    played: (hall, player, { room, plan: { gameId, rule } }) => {
      const roomId = gameId === BATTLE_ROOM_GAME ? rule[0] : room;
      if (!roomId) return;

      const state = stateOf(player, String(roomId));
      state.hands++;
      // Players who have left the coin room need no message: their clients request the current number of hands when
      // they show the button.
      if (player.place.room_id !== room) return;

      hall.push(player.user_id, Hall.handEnvelopeChanged, {
        act_id: ACTIVITY_ID,
        act_data: JSON.stringify({ remain_count: handsLeft(state) } satisfies Envelope),
      });
    },
    claim: (hall, player, { room_id }) => {
      const state = stateOf(player, room_id);
      if (state.hands < HANDS_PER_CARD) return refuse(ActivityError.NOTHING_TO_CLAIM);
      const reward = rewardOf(STEP_REWARDS[state.step]![drawRow(CHANCES)]);
      Object.assign(state, { step: (state.step + 1) % STEP_REWARDS.length, hands: 0 });
      addItems(hall, player, reward);
      return { reward };
    },
  },
};
