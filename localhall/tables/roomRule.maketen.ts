/*
 * Lists the two modes of a game that is paid for with stamina, using the `C10TTL_MODE` values as
 * room ids.
 */
import { C10TTL_MODE } from '../../src/services/rooms/c10ttl.ts';
import type { TableRows } from '../resources.ts';

/** `mincoins` and `roomticket` are the stamina that a game costs. */
const commonFields = {
  gameid: 6001,
  gameType: 4,
  personnum: 2,
  roomrule: [],
  playId: 6001,
  ruletype: 0,
  mincoins: 4,
  roomticket: 4,
  maxcoins: -1,
};

/**
 * The modes share their cost and differ only in id, name and level.
 */
export const roomRule: TableRows<'roomRule'>['rows'] = [
  { roomid: C10TTL_MODE.FIGHT, ...commonFields, roomname: '双人对战', rulename: '凑十', roomlve: 1 },
  { roomid: C10TTL_MODE.ENDLESS, ...commonFields, roomname: '无尽对战', rulename: '凑十', roomlve: 2 },
];
