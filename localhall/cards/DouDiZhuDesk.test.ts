import { expect, test } from 'vitest';
import { ddzMsg } from '../../src/cards/messages/ddzMsg.ts';
import { doudizhu } from '../../src/cards/rules/CardGame.ts';
import { useClock, VirtualClock } from '../../src/engine/clock.ts';
import { Desk } from '../Desk.ts';
import { HallServer } from '../HallServer.ts';
import { DouDiZhuDesk } from './DouDiZhuDesk.ts';
import { presetDeck } from './presetDeck.ts';

const time = useClock(new VirtualClock());
const GOOD = '12 12 12 13 13 13 13 14 14 14 14 15 15 15 15 16 17';

/** One person at a desk, in seat 0, who is told `told`. */
function sitDown(hands: string[]) {
  const desk = new Desk(new HallServer(), {
    gameId: 1001,
    room: 1301,
    rule: [],
    players: [1, 2, 3],
    place: {},
    balance: () => 1_000_000,
    settle: (scores) => scores,
  });
  desk.isComputer = (seat) => seat > 0;
  const told: [id: number, message: any][] = [];
  desk.send = (_seat, id, body) => void told.push([id, ddzMsg.DecodeMsg(id as 311, body)]);
  const game = new DouDiZhuDesk(desk, presetDeck(desk, doudizhu, hands));
  const last = (id: number) => told.findLast(([other]) => other === id)?.[1];
  const until = (isSo: () => unknown) => {
    while (!isSo()) time.advance(100);
  };
  return { game, told, last, until };
}

test('who lets the table play hears so again after a new deal, which has cleared it', () => {
  const { game, told, last, until } = sitDown([GOOD]);
  until(() => last(311));
  game.hear(0, 506, Uint8Array.of(1));
  told.length = 0;
  until(() => last(101));
  told.length = 0;
  until(() => last(311));
  expect(last(506)?.tuoGuanArr.map(({ status }: { status: number }) => status)).toEqual([1, 0, 0]);
  game.stop();
});

test('the landlord has the bottom cards in his hand, and no longer counts them as out', () => {
  const { game, last, until } = sitDown([GOOD, '', '', '3 4 5']);
  until(() => last(311)?.pSite === 0);
  game.use(0, 2);
  const left = () => [3, 4, 5].map((face) => last(330).shengYuArr.find(({ val }: { val: number }) => val === face).num);
  expect(left()).toEqual([4, 4, 4]);
  game.hear(0, 311, Uint8Array.of(0, 1));
  until(() => last(112));
  expect(left()).toEqual([3, 3, 3]);
  game.stop();
});
