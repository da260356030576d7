import { globalData } from '../../core/state/GlobalData.ts';
import { clock, type Stop } from '../../engine/clock.ts';
import { keys } from '../../engine/keys.ts';
import { cardOf } from '../net/cards.ts';
import { type BattleDraft, type BattleMessageName, battleServer } from '../net/schema.ts';

type Send = <Name extends BattleMessageName>(name: Name, message: BattleDraft<Name>) => void;

const otherIds = [2, 3, 4];
const sampleHand = () => [5, 5, 5, 10, 10, 11, 12, 13, 22, 23, 24, 33, 36].map((face) => cardOf(face));
const players = () =>
  [globalData.myUid, ...otherIds].map((id, index) => {
    return { chair: index + 1, dbinfo: { id, openid: `?${id}`, nickname: `测试${id}`, headimgurl: '', gold: 100_000 } };
  });
const kong = (face: number) => {
  const cards = [0, 1, 2, 3].map((copy) => cardOf(face, copy));
  return { card: cards[3], cards: cards.slice(0, 3), type: 7 };
};
const deadline = () => globalData.getServerTime() / 1000 + 15;

/**
 * Simulated server messages by key: the start of a hand, the three parts of an exchange, an offer of four kongs, and
 * the suits given up.
 */
const KEYS: Record<string, ((send: Send) => void) | undefined> = {
  1: (send) => {
    const ownId = globalData.myUid;
    send(battleServer.S2c_All_join, { pinfos: players() });
    send(battleServer.S2c_Game_start, { dice_1: 3, dice_2: 5, banker: ownId });
    send(battleServer.S2c_Game_start, { isBegin: 1, buffs: [1], hand: sampleHand() });
    send(battleServer.S2c_Release_first, { accepter: ownId, card: cardOf(14), surplus_card: 175 });
    clock.after(5000, () => send(battleServer.S2c_Begin_releaseCard, { play_p: ownId, surplus_card: 175, tip: [] }));
  },
  2: (send) => send(battleServer.S2c_Notice_newRound, { stype: 'ExchangeCards', time: deadline() }),
  3: (send) => send(battleServer.S2c_Shift_card_three, { pid: globalData.myUid, cards: sampleHand().slice(-3) }),
  4: (send) => send(battleServer.S2c_ShiftCard_complete, { change_card: sampleHand().slice(3, 6), exchange_type: 2 }),
  5: (send) => send(battleServer.S2c_Tip, { tip: [{ op: 1 }, { op: 5, args: { gangs: [10, 11, 12, 13].map(kong) } }] }),
  6: (send) => {
    send(battleServer.S2c_Abandon_typeCard, {
      dTypes: players().map(({ dbinfo }, index) => ({ pid: dbinfo.id, dType: 1 + (index % 3) })),
    });
  },
};

/** In debug builds, plays parts of a hand when a key is pressed, without a server. */
export const listenDebugKeys = (send: Send): Stop => keys.typed.on((key) => KEYS[key]?.(send));
