/*
 * Tests enrolment from the call to enter up to the start, the refunds and the prize lists. The
 * tests that depend on time place a virtual clock some seconds before `START` and send requests
 * straight to the hall's handlers. `setClock` replaces a clock that the whole program shares, so
 * each of them sets its own before it creates a hall. Timers for bots and starts then run only
 * while a test lets time pass.
 */
import { expect, test, vi } from 'vitest';
import { Hall } from '../../src/core/wire/hallMessages.ts';
import { setClock, VirtualClock } from '../../src/engine/clock.ts';
import { prizeBands } from '../../src/services/match/records.ts';
import { HallServer } from '../HallServer.ts';
import { handlers } from '../handlers/afterLogin.ts';
import { MatchError } from '../tables/matchErrors.ts';
import { tournaments } from '../tables/tournaments.ts';
import { enrolledIn, recordOf } from './enrolled.ts';
import { matchesOf } from './runningMatches.ts';

const EVERY_TEN_MINUTES = tournaments.find(({ entry }) => entry.match_name === '十分钟一场')!;
const START = Date.UTC(2026, 5, 1, 12);

test.each([
  [90, []],
  [30, [{ template_id: EVERY_TEN_MINUTES.entry.match_temp_id }]],
])(
  'a player who logs in %i seconds before their tournament starts is only told to enter it if less than a minute is left',
  (seconds, calls) => {
    setClock(new VirtualClock(START - seconds * 1000));

    const hall = new HallServer();
    const player = hall.players.createPlayer('guest', 'a');
    // Adding the id directly bypasses `enrolPlayer`, so no start is scheduled, and a call can only
    // come from the request below.
    enrolledIn(hall, EVERY_TEN_MINUTES).push(player.user_id);

    const push = vi.spyOn(hall, 'push');
    handlers.requestRedDots!({ hall, player } as never);
    expect(
      push.mock.calls.flatMap(([, message, content]) => (message === Hall.tournamentEntryOpened ? [content] : [])),
    ).toEqual(calls);
  },
);

// The first tournament starts as soon as bots have filled it, while the player has entered the
// other one, which is still waiting for its set time.
test.each(['三十二强争霸赛', '十分钟一场'])(
  'a player whose tournament has started isn’t taken away from it by another one that starts later, and gets its fee back: %s',
  async (other) => {
    const time = new VirtualClock(START - 20_000);
    setClock(time);
    const hall = new HallServer();
    const player = hall.players.createPlayer('guest', 'a');
    const coins = player.user.gold_bean;
    const ask = (request: 'enrolInTournament' | 'enterTournament', name: string) => {
      const { entry } = tournaments.find((tournament) => tournament.entry.match_name === name)!;
      return hall.handlers[request]!({ hall, player, fields: { entry_id: entry.match_entry_id } } as never);
    };

    for (const name of ['血战新手赛', other]) ask('enrolInTournament', name);
    ask('enterTournament', other);
    // Both fees are paid by now. At the end only 1000 is missing, so the fee for the other
    // tournament has come back, and the one for the running tournament hasn't.
    expect(player.user.gold_bean).toBeLessThan(coins - 1000);

    await time.pass(25_000);
    expect(matchesOf(hall).map(({ tournament }) => tournament.entry.match_name)).toEqual(['血战新手赛']);
    expect(player.user.gold_bean).toBe(coins - 1000);
  },
);

test('a tournament that starts at a set time accepts no more players than have a seat at its tables, and they replace bots', async () => {
  const time = new VirtualClock(START - 60_000);
  setClock(time);
  const hall = new HallServer();
  const { template, entry } = EVERY_TEN_MINUTES;
  const enrol = (account: string) => {
    const player = hall.players.createPlayer('guest', account);
    return hall.handlers.enrolInTournament!({ hall, player, fields: { entry_id: entry.match_entry_id } } as never);
  };

  // All places must be taken within the 60 seconds before the start, because the start empties the
  // list.
  for (let place = 1; place <= template.max; place++) {
    expect(enrol(`${place}`)).toMatchObject({ entry_id: entry.match_entry_id });
    // Bots enrol every 600 ms in the meantime, so later players find a list that is full of them
    // and must replace one.
    await time.pass(1000);
  }
  expect(enrolledIn(hall, EVERY_TEN_MINUTES)).toHaveLength(template.max);
  expect(enrol('last')).toMatchObject({ err_id: MatchError.FULL });
});

test.each([
  [true, 120],
  [false, 580],
])('bots wait for a tournament only while players can enrol, too: %s', (isWaited, secondsLeft) => {
  setClock(new VirtualClock(START - secondsLeft * 1000));
  const hall = new HallServer();
  const player = hall.players.createPlayer('guest', 'a');
  // Nobody is enrolled, so this number comes from `waitingBots`, which is at least 1 while
  // enrolment is open and 0 otherwise.
  const { signed_num } = recordOf(hall, player, EVERY_TEN_MINUTES).match_template_conf.template;
  expect(signed_num! > 0).toBe(isWaited);
});

test('no tournament lists prizes for more places than it has players', () => {
  // The last band ends at the lowest rank that still wins a prize.
  const lastPrize = ({ entry }: (typeof tournaments)[number]) => prizeBands({ match_entry_conf: entry }).at(-1)!;
  const wrong = tournaments.filter((tournament) => lastPrize(tournament).end > tournament.template.max);
  expect(wrong.map(({ entry }) => entry.match_name)).toEqual([]);
});
