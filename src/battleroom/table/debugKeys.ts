import { THINKING_TIMES } from '../../core/constants/thinkingTimes.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { clock, type Stop } from '../../engine/clock.ts';
import { keys } from '../../engine/keys.ts';
import { cardOf } from '../net/cards.ts';
import type { ReceivedMessage } from '../net/frames.ts';
import { KONG, MOVE } from '../net/moves.ts';
import { type BattleDraft, type BattleMessageName, battleServer, contentOf } from '../net/schema.ts';

/** Passes on a message as if the server had sent it. */
type Simulate = <Name extends BattleMessageName>(name: Name, message: BattleDraft<Name>) => void;

const OTHER_IDS = [2, 3, 4];
const sampleHand = () => [5, 5, 5, 10, 10, 11, 12, 13, 22, 23, 24, 33, 36].map((face) => cardOf(face));
const samplePlayers = () =>
  [globalData.myUid, ...OTHER_IDS].map((id, index) => {
    return { chair: index + 1, dbinfo: { id, openid: `?${id}`, nickname: `测试${id}`, headimgurl: '', gold: 100_000 } };
  });
const concealedKong = (face: number) => {
  const cards = [0, 1, 2, 3].map((copy) => cardOf(face, copy));
  return { card: cards[3], cards: cards.slice(0, 3), type: KONG.concealed };
};
/** When the time for a simulated choice is over, in seconds. */
const deadline = () => Math.round(globalData.getServerTime() / 1000) + THINKING_TIMES.move;

/**
 * Simulated server messages by key: the start of a hand, the three parts of an exchange, an offer of four kongs, and
 * the suits given up.
 */
const KEYS: Record<string, ((simulate: Simulate) => void) | undefined> = {
  1: (simulate) => {
    const ownId = globalData.myUid;
    const surplus_card = 175;

    simulate(battleServer.S2c_All_join, { pinfos: samplePlayers() });
    simulate(battleServer.S2c_Game_start, { dice_1: 3, dice_2: 5, banker: ownId });
    simulate(battleServer.S2c_Game_start, { isBegin: 1, buffs: [1], hand: sampleHand() });
    simulate(battleServer.S2c_Release_first, { accepter: ownId, card: cardOf(14), surplus_card });
    clock.after(5000, () => simulate(battleServer.S2c_Begin_releaseCard, { play_p: ownId, surplus_card, tip: [] }));
  },
  2: (simulate) => simulate(battleServer.S2c_Notice_newRound, { stype: 'ExchangeCards', time: deadline() }),
  3: (simulate) =>
    simulate(battleServer.S2c_Shift_card_three, { pid: globalData.myUid, cards: sampleHand().slice(-3) }),
  4: (simulate) =>
    simulate(battleServer.S2c_ShiftCard_complete, { change_card: sampleHand().slice(3, 6), exchange_type: 2 }),
  5: (simulate) => {
    const gangs = [10, 11, 12, 13].map(concealedKong);
    simulate(battleServer.S2c_Tip, { tip: [{ op: MOVE.pass }, { op: MOVE.kong, args: { gangs } }] });
  },
  6: (simulate) => {
    simulate(battleServer.S2c_Abandon_typeCard, {
      dTypes: samplePlayers().map(({ dbinfo }, index) => ({ pid: dbinfo.id, dType: 1 + (index % 3) })),
    });
  },
};

/** In debug builds, plays parts of a hand when a key is pressed, without a server. */
export function listenDebugKeys(handleMessage: (received: ReceivedMessage) => void): Stop {
  const simulate: Simulate = (name, message) =>
    handleMessage({ name, message: contentOf(name, message) } as ReceivedMessage);
  return keys.typed.on((key) => KEYS[key]?.(simulate));
}
