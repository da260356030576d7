/*
 * Plays the monthly boat race on a virtual clock, from the end of one month into the next. One
 * test follows a single player from hands at a table to the prize mail; the other sets the
 * distances directly and compares four players' places.
 */
import { expect, test } from 'vitest';
import { setClock, VirtualClock } from '../../src/engine/clock.ts';
import { deskOf } from '../Desk.ts';
import { HallServer } from '../HallServer.ts';
import { openDesk } from '../handlers/coinDesks.ts';
import { playerData } from '../Players.ts';
import { activities, kinds } from './minigames.boats.ts';

const DAY = 86_400_000;
const CHEAPEST_ROOM = 1001;

// The unclaimed rewards of a player who has covered 7000 meters in the boat race: for first place, and for reaching
// 500, 1500, 3000 and 5000 meters.
const FIRST = [
  { prop_id: 1, prop_num: 220 },
  { prop_id: 2, prop_num: 60_000 },
  { prop_id: 901, prop_num: 1 },
];
// The unclaimed rewards of a player who has covered 1000 meters in the boat race: for last place, and for reaching 500
// meters.
const LAST = [{ prop_id: 2, prop_num: 22_000 }];

test.each([
  [14, 7000, FIRST],
  [2, 1000, LAST],
])(
  'the boat race ends with the month, and a player who has won %i hands (%i meters) gets their prizes by mail once',
  (hands, dis, prop_info) => {
    // Months count from 0, so this is noon on October 30, and three days later it is November 2,
    // in the next race.
    const time = setClock(new VirtualClock(new Date(2026, 9, 30, 12).getTime()));
    const hall = new HallServer();
    const player = hall.players.createPlayer('guest', 'a');
    const [activity] = activities;
    const metres = () => {
      const kind = kinds[activity!.act_type]!;
      return (kind.data(player, activity!, { hall, fields: {} }) as { dis: number }).dis;
    };

    const prizes = () =>
      playerData<{ title: string; prop_info: object[] }[]>(player, 'mails', () => []).filter(
        ({ title }) => title === '赛龙舟奖励',
      );
    hall.emitPlayerEvent('entered', player);

    for (let hand = 0; hand < hands; hand++) {
      openDesk(hall, CHEAPEST_ROOM, [player]);
      const desk = deskOf(hall, player)!;
      // A positive score makes each hand a won one, worth 300 + 200 meters: 14 hands give 7000 and
      // 2 give 1000. The best bot ends October at 5200 + 30 * 40 = 6400 meters, so 7000 comes
      // first, while 1000 is just enough to be ranked, behind all ten bots.
      desk.endHand(desk.players.map((uid) => (uid === player.user_id ? 300 : -100)));
    }

    expect([metres(), prizes()]).toEqual([dis, []]);

    time.advance(3 * DAY);
    hall.emitPlayerEvent('entered', player);
    // A second event in the new month must not send another mail: the boat already carries the new
    // start, so `boatOf` returns early.
    hall.emitPlayerEvent('newDay', player);
    expect(metres()).toBe(0);
    expect(prizes()).toMatchObject([{ prop_info }]);
  },
);

test('players see each other in the boat race, and get the prizes for different places', () => {
  const time = setClock(new VirtualClock(new Date(2026, 9, 30, 12).getTime()));
  const hall = new HallServer();
  const players = ['a', 'b', 'c', 'd'].map((name) => hall.players.createPlayer('guest', name));
  for (const [index, player] of players.entries()) {
    hall.emitPlayerEvent('entered', player);
    // Changes the stored boat itself. These distances are far beyond the bots' and fall by one
    // meter per player, which fixes the order.
    playerData(player, 'boat', () => ({ dis: 0 })).dis = 20_000 - index;
  }

  const [activity] = activities;
  const { top_10 } = kinds[activity!.act_type]!.data(players[3]!, activity!, { hall, fields: {} }) as any;
  expect(top_10.slice(0, 4).map(({ uid }: { uid: number }) => uid)).toEqual(players.map(({ user_id }) => user_id));

  time.advance(3 * DAY);
  // Players enter one after another, so the first boat is already reset when the second player's
  // place is worked out. That place is only right because the reset boat keeps its `previous`
  // race.
  const places = players.map((player) => {
    hall.emitPlayerEvent('entered', player);
    const mails = playerData<{ info: string }[]>(player, 'mails', () => []);
    return mails.map(({ info }) => /第(\d+)名/.exec(info)?.[1]).find(Boolean);
  });
  expect(places).toEqual(['1', '2', '3', '4']);
});
