import type { BattleModel } from '../model/BattleModel.ts';
import { faceOf } from '../net/cards.ts';
import { AUTO_PLAY } from '../net/moves.ts';
import {
  type BattleContent,
  type BattleHandlers,
  type BattleMessageName,
  battleServer,
  handlerOf,
} from '../net/schema.ts';
import { offerTranslators } from '../offers/offerTranslators.ts';
import { battle } from './messages.ts';
import { handleDraw, handleMove, handleWins, translateDraws } from './moves.ts';
import { offerMoves } from './offers.ts';
import { applySettlements } from './payments.ts';
import { restoreMessages } from './restoreMessages.ts';
import {
  announcement,
  phaseMessages,
  SEATS,
  seatsMessage,
  suitProgressMessage,
  suitsMessage,
  type TableMessage,
  tableMessage,
  toTile,
  trusteesMessage,
} from './tableMessages.ts';

/** The number of all tiles, and of those that are dealt before the banker draws. */
const [ALL_TILES, DEALT_TILES] = [228, 52];
/**
 * The server sends the direction of the tile exchange (`exchange_type`), but the table expects the dice value that
 * stands for this direction. Types that aren't listed are counterclockwise.
 */
const DIRECTION_DICE: Record<number, number | undefined> = { 0: 3, 2: 1, 3: 3 };
const COUNTERCLOCKWISE = 5;

/** Names of the checks that are made on all hands when the wall is empty, by the server's number. */
const CHECK_NAMES = ['', '查花猪', '查大叫', '退税'];

/** Returns the tiles as numbered fields, for example `{ ruPai1: 12, ruPai2: 13 }`. */
function numberedFaces(name: string, cards: readonly number[]): Record<string, number> {
  const fields: Record<string, number> = {};
  for (const [index, card] of cards.entries()) fields[`${name}${index + 1}`] = faceOf(card);
  return fields;
}

/**
 * Translates the messages of the battle rooms' server into messages for the table, so that the table works as in other
 * games in which winners play on.
 */
const HANDLERS: BattleHandlers<[model: BattleModel], [], TableMessage[]> = {
  ...offerTranslators,
  S2c_All_join: (model, { pinfos }) => {
    model.join(pinfos);
    return [seatsMessage(model), tableMessage(battle.OPT_INIT, {})];
  },
  /** Sent twice: first with the dice, then with the tiles. */
  S2c_Game_start: (model, { isBegin, hand, dice_1, dice_2, banker }) => {
    if (!isBegin) {
      model.dice = [dice_1, dice_2];
      model.banker = model.seatOf(banker);
      return [];
    }

    model.hand = [...hand];
    // The other players get as many tiles, face down (card 0).
    const paiArr = SEATS.flatMap((seat) => hand.map((card) => toTile(seat === model.own ? card : 0, seat)));

    return [
      tableMessage(battle.OPT_FA_PAI, {
        zhuangSite: model.banker,
        touzCount: 2,
        touzArr: model.dice,
        paiNum: DEALT_TILES,
        paiArr,
      }),
      tableMessage(battle.OPT_SHOW_LEFT, { pai_leavenum: ALL_TILES - DEALT_TILES }),
    ];
  },
  S2c_Release_first: (model, draw) => handleDraw(model, draw, battle.FIRST_DRAW),
  S2c_Notice_newRound: (model, { stype, time }) => phaseMessages(model, stype, time),
  S2c_Shift_card_three: (model, { pid, cards }) => {
    const seat = model.seatOf(pid);
    const isOwn = seat === model.own;
    if (isOwn) {
      model.drop(cards);
      model.given = cards;
    }

    const givenTiles = isOwn ? cards.map(faceOf) : [];
    return [tableMessage(battle.HUAN_SAN_Z_REPLY, { pSite: seat, isHuan: 1, givenTiles })];
  },
  S2c_ShiftCard_complete: (model, { change_card, exchange_type }) => {
    model.hand.push(...change_card);
    const saiZi = DIRECTION_DICE[exchange_type] ?? COUNTERCLOCKWISE;
    const tiles = { ...numberedFaces('ruPai', change_card), ...numberedFaces('chuPai', model.given) };
    return [tableMessage(battle.HUAN_SAN_Z_ANI, { changeProcess: 4, siteArr: SEATS, saiZi, ...tiles })];
  },
  /**
   * A player has given up a suit, or the server has chosen one for them. Which suit it is arrives later, together with
   * the other players' suits. Some servers only send this to the player themselves.
   */
  S2c_Gamer_abandonCard: (model, { pid }) => {
    model.suitChosenBy.add(model.seatOf(pid));
    return [suitProgressMessage(model)];
  },
  S2c_Abandon_typeCard: (model, { dTypes }) => [
    suitsMessage(model, (seat) => dTypes.find(({ pid }) => model.seatOf(pid) === seat)?.dType ?? 0),
  ],
  S2c_Begin_releaseCard: (model, { play_p, surplus_card, tip }) => [
    tableMessage(battle.OPT_ZHUANGCHU_PAI, { pSite: model.seatOf(play_p) }),
    tableMessage(battle.OPT_SHOW_LEFT, { pai_leavenum: surplus_card }),
    ...(model.seatOf(play_p) === model.own ? offerMoves(model, tip, { isOwnTurn: true }) : []),
  ],
  S2c_Gamer_releaseCard: handleMove,
  S2c_ReleaseCard_complete: (model, { pid }) =>
    model.seatOf(pid) === model.own ? offerMoves(model, [], { isOwnTurn: true }) : [],
  S2c_Deal_hzmj: (model, draw) => handleDraw(model, draw),
  S2c_Tip: (model, { tip }) => offerMoves(model, tip, { isOwnTurn: false }),
  S2c_Gamer_win: handleWins,
  S2c_PIOShift: (model, { IOChange }) => {
    model.flow = IOChange;
    return [];
  },
  /** Ignores a settlement that contains a reason (`ioType`), because it repeats an earlier one. */
  S2c_WlResult: (model, settlement) => (settlement.currencys[0]?.ioType ? [] : applySettlements(model, [settlement])),
  S2c_Effect_appear: (model, { pids, eff_type }) => announcement(model, pids, CHECK_NAMES[eff_type]),
  S2c_Call_other: (model, { provider }) => announcement(model, [provider], '呼叫转移'),
  /** Doesn't mark the player as offline when they leave a hand, because they are already looking for the next one. */
  S2c_Player_leave: (model, { id }) =>
    model.isOwn(id) ? [] : [tableMessage(battle.PLAYER_LEFT, { uid: model.players[model.seatOf(id)]?.uid })],
  S2c_Entrust: (model, { pid, isentrust }) => {
    const player = model.players[model.seatOf(pid)];
    if (player) player.isEntrusted = isentrust === AUTO_PLAY.on;
    return [trusteesMessage(model)];
  },
  S2c_Start_crazy_hours: () => [tableMessage(battle.CRAZY_HOURS_STARTED, {})],
  S2c_Crazy_Deal_hzmj: (model, { deal_hzmjs }) => (deal_hzmjs.length ? [translateDraws(model, deal_hzmjs)] : []),
  S2c_Crazy_players_hu: (model, { players_hu }) => {
    const toWins = ({ provider, huData }: BattleContent<'S2c_Gamer_win'>) =>
      huData.map(({ pid, huCard, iscopy }) => ({
        site: model.seatOf(pid),
        from: model.seatOf(provider || pid),
        value: faceOf(huCard),
        isCopy: iscopy,
      }));

    return [tableMessage(battle.CRAZY_WINS, { wins: players_hu.flatMap(toWins) })];
  },
  S2c_crazy_wlResult: (model, { currencys_list }) => applySettlements(model, currencys_list),
  S2c_Push_cards: (model, { hands }) => {
    const openHand = ({ id, hand }: (typeof hands)[number]) => {
      return { pSite: model.seatOf(id), paiArr: hand.map((card) => toTile(card, 0)), angArr: [] };
    };
    return [tableMessage(battle.OPT_DAOPAI, { playerNum: SEATS.length, players: hands.map(openHand) })];
  },
  S2c_Litter_play_result: (model, result) => {
    model.result = result;
    return [tableMessage(battle.HAND_RESULT, result)];
  },
  S2c_Skill_release: restoreMessages,
};

/** For messages about a draw: returns the id of the player who has drawn. */
const DRAWER_IDS: BattleHandlers<[], [], number> = {
  S2c_Begin_releaseCard: ({ play_p }) => play_p,
  S2c_Deal_hzmj: ({ accepter }) => accepter,
};
/** Messages that reveal tiles, so that fewer of them are left to win with. */
const REVEALING_MESSAGES: readonly BattleMessageName[] = [
  battleServer.S2c_Gamer_releaseCard,
  battleServer.S2c_Gamer_win,
  battleServer.S2c_Crazy_players_hu,
];

/**
 * Translates a message into steps for the table. If the message may change the tiles that the player's hand waits for,
 * the last step computes them again.
 */
export function toTableMessages<Name extends BattleMessageName>(
  model: BattleModel,
  name: Name,
  message: BattleContent<Name>,
): TableMessage[] {
  const steps = handlerOf(HANDLERS, name)?.(model, message) ?? [];

  const revealsTiles = REVEALING_MESSAGES.includes(name) && steps.length > 0;
  const drawerId = handlerOf(DRAWER_IDS, name)?.(message);
  const hasPlayerDrawn = drawerId !== undefined && model.isOwn(drawerId);
  const mayChangeWaits = revealsTiles || hasPlayerDrawn;

  return mayChangeWaits ? [...steps, tableMessage(battle.OPT_TINGDATA, {})] : steps;
}
