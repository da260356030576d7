import { expect, test } from 'vitest';
import { ActiveType } from '../../src/core/constants/ActiveType.ts';
import { HallServer } from '../HallServer.ts';
import { countOf } from '../handlers/bagItems.ts';
import { COINS } from '../items.ts';
import { kinds } from './minigames.envelope.ts';

test('a player can open only one envelope a day, whatever date they send', () => {
  const hall = new HallServer();
  const player = hall.players.createPlayer('guest', 'a');
  const open = (date?: string) => {
    const balance = countOf(player, COINS);
    kinds[ActiveType.ActTypeFreeHongbao]!.claim!(hall, player, { date } as never);
    return countOf(player, COINS) > balance;
  };

  expect([open(), open(), open('20200101'), open('tomorrow')]).toEqual([true, false, false, false]);
});
