import { STORY_ROOM } from '../../src/services/rooms/storyRoom.ts';
import type { TableRows } from '../resources.ts';

/** No rule set contains this room: only the story leads here, and players are never sent back to it. */
export const roomRule: TableRows<'roomRule'>['rows'] = [
  {
    roomid: STORY_ROOM,
    gameid: 1066,
    gameType: 4,
    personnum: 4,
    roomrule: [],
    playId: 0,
    ruletype: 0,
    rulename: '大众麻将',
    roomname: '月下牌局',
    roomlve: 1,
    mincoins: 0,
    maxcoins: -1,
    leavecoins: 0,
    golddeposit: 500,
    itemuse: [],
  },
];
