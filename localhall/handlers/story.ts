import { clock } from '../../src/engine/clock.ts';
import { STORY_ROOM } from '../../src/services/rooms/storyRoom.ts';
import { coinRoomRow } from '../coinRoomRow.ts';
import { Desk, deskOf } from '../Desk.ts';
import type { HallServer } from '../HallServer.ts';
import { type Handlers, refuse } from '../handler.ts';
import { COINS } from '../items.ts';
import { PLAYER_SEAT } from '../mahjong/StoryHand.ts';
import { type Player, STORY_OVER } from '../Players.ts';
import { RoomError } from '../tables/roomErrors.ts';
import { addItems } from './bagItems.ts';
import { announceDesk, balanceIn, botBalance } from './coinDesks.ts';
import { handsOf } from './hands.ts';

/** The story's characters who play with the new player, by seat. */
const STORY_CHARACTERS = [
  { name: '老竹', head: 'ab_role_head://17.png' },
  { name: '小满', head: 'ab_role_head://19.png' },
  { name: '阿福', head: 'ab_role_head://18.png' },
];
/**
 * The user id of the first character; the others follow. No other bot at a table has these ids, so that replays of the
 * hand show the characters, too. With these ids, `botBalance` gives them between 47,700 and 109,400 coins; a new player
 * has 100,000.
 */
const FIRST_CHARACTER = 299_981;

/** The profile of a character of the story; undefined for all other bots. */
export function storyCharacterOf(uid: number): object | undefined {
  const character = STORY_CHARACTERS[uid - FIRST_CHARACTER];
  return character && { ...character, sex: 2 };
}

function openStoryDesk(hall: HallServer, player: Player): void {
  const { gameid: gameId, roomrule: rule } = coinRoomRow(STORY_ROOM);
  const characters = STORY_CHARACTERS.map((_, index) => FIRST_CHARACTER + index);
  const players = characters.toSpliced(PLAYER_SEAT, 0, player.user_id);
  const desk: Desk = new Desk(hall, {
    gameId,
    room: STORY_ROOM,
    rule,
    players,
    place: { room_id: STORY_ROOM },
    balance: (seat) => (seat === PLAYER_SEAT ? balanceIn(player, STORY_ROOM) : botBalance(players[seat]!)),
    announce: () => announceDesk(desk),
    settle: (scores) => {
      addItems(hall, player, [{ prop_id: COINS, prop_num: scores[PLAYER_SEAT]! }]);
      if (player.place.desk_id === desk.id) hall.setPlace(player.user_id, {});
      return scores;
    },
  });
  desk.beginHand();
}

export const handlers: Handlers = {
  // The story is only shown to players who have never played a hand.
  startStoryHand: ({ hall, player, fields: { room_id } }) => {
    if (room_id !== STORY_ROOM || handsOf(player)) return refuse(RoomError.NO_SUCH_ROOM);
    if (deskOf(hall, player)) return refuse(RoomError.AT_A_DESK);
    // Opens the desk after the reply was sent.
    clock.after(0, () => openStoryDesk(hall, player));
    return {};
  },

  setStoryStep: ({ player, fields }) => {
    player.story = fields.value;
    return {};
  },
  getStoryStep: ({ player }) => ({ value: player.story ?? STORY_OVER }),
};
