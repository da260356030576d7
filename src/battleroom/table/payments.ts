import type { HandScores } from '../../core/wire/hall/coinRooms.ts';
import { Hall } from '../../core/wire/hallMessages.ts';
import type { Seat } from '../../table/protocol/seats.ts';
import type { BattleModel } from '../model/BattleModel.ts';
import { LAST_SETTLED, PAYMENT_REASONS } from '../net/moves.ts';
import type { BattleContent } from '../net/schema.ts';
import { fanOf } from '../rules/FanConfig.ts';
import { battle } from './messages.ts';
import { type TableMessage, tableMessage } from './tableMessages.ts';

/** What a player wins or pays in one settlement, and how much of it comes from the player's items. */
export type Pay = BattleContent<'S2c_WlResult'>['currencys'][number];

/** The server's reason why a player is paid. */
export type Reason = BattleContent<'S2c_PIOShift'>['IOChange'][number];

/** One or several settlements, in the format that the table uses. */
export interface BattleScores extends HandScores {
  players: (HandScores['players'][number] & { pays: readonly Pay[] })[];
  /** The players who are paid. `cTypes` are the fans (winning patterns) if it is for a win. */
  wins: { site: Seat; cTypes: readonly number[] }[];
}

/** Types of lines in the list of payments: for a win or kong, and for what is settled when the wall is empty. */
const [WIN_LINE, SETTLED_LINE] = [1, 2];

/** Text for a payment: its reason, followed by the fans (winning patterns) if it is for a win. */
function reasonText({ ioType, cTypes }: Reason): string {
  const reasonName = PAYMENT_REASONS[ioType] ?? '';
  const fans = cTypes.flatMap((id) => fanOf(id)?.name ?? []).filter((name) => name !== reasonName);
  return fans.length ? `${reasonName}(${fans.join(' ')})` : reasonName;
}

/**
 * Returns the text for each seat in the list of payments: the reason, the factor and the type of line. Empty for
 * players who aren't paid.
 */
function paymentTexts({ players }: BattleModel, reasons: readonly Reason[]): string[] {
  return players.map(({ id }) => {
    const reason = reasons.find(({ p_id }) => p_id === id);
    if (!reason) return '';
    const lineType = reason.ioType <= LAST_SETTLED ? SETTLED_LINE : WIN_LINE;
    return [reasonText(reason), reason.multiple, lineType].join(';');
  });
}

const paysOf = (pays: readonly Pay[], playerId: number) => pays.filter(({ p_id }) => p_id === playerId);
const sumOf = (pays: readonly Pay[], playerId: number) =>
  paysOf(pays, playerId).reduce((sum, { gold_num }) => sum + gold_num, 0);

/** Some servers also list the players who pay among the winners. */
function hasOnlyPaid(pays: readonly Pay[], playerId: number): boolean {
  const amounts = paysOf(pays, playerId).map(({ gold_num }) => gold_num);
  const hasPaid = amounts.some((amount) => amount < 0);
  const hasReceived = amounts.some((amount) => amount > 0);
  return hasPaid && !hasReceived;
}

type Settlement = { currencys: readonly Pay[] };

/** Returns the entries for the list of payments, by settlement and seat. */
function paymentLines(model: BattleModel, settlements: readonly Settlement[]) {
  const { players, flow: reasons } = model;
  const hasReasonForEach = reasons.length === settlements.length;

  return settlements.map(({ currencys: pays }, index) => {
    const texts = paymentTexts(model, hasReasonForEach ? [reasons[index]!] : reasons);
    return players.map(({ id, uid }, seat) => ({ user_id: uid, real_score: sumOf(pays, id), name: texts[seat]! }));
  });
}

/**
 * Adds the coins of a settlement to the players' balances, and returns the message that shows it. In the crazy hours
 * (when several players draw at once), several settlements arrive together, each with its own reason.
 */
export function applySettlements(model: BattleModel, settlements: readonly Settlement[]): TableMessage[] {
  const { players, flow: reasons } = model;
  const allPays = settlements.flatMap(({ currencys }) => currencys);

  // What each player wins or pays in total, with their coins before it.
  const playerScores = players.map(({ id, uid, gold }) => ({
    user_id: uid,
    real_score: sumOf(allPays, id),
    cur_score: gold,
    is_kick: 0,
    is_over: 0,
    pays: paysOf(allPays, id),
  }));
  for (const player of players) player.gold += sumOf(allPays, player.id);

  const winReasons = reasons.filter(({ p_id }) => !hasOnlyPaid(allPays, p_id));
  const wins = winReasons.map(({ p_id, cTypes }) => ({ site: model.seatOf(p_id), cTypes }));

  const scores: BattleScores = {
    desk_id: 0,
    is_over: 0,
    extradata: '',
    players: playerScores,
    players2: paymentLines(model, settlements),
    wins,
  };

  return [[Hall.coinsPaid.id, scores]];
}

/** Restores all payments made before the player reconnected. */
export function paymentHistory(
  model: BattleModel,
  settled: BattleContent<'S2c_Skill_release'>['IOChange'],
): TableMessage {
  const payments = settled.map(({ gold, providers, ...reason }) => {
    // Some servers don't send how much each player has paid, so the sum is split evenly.
    const evenShare = Math.round(gold / providers.length);

    const scoreOf = (playerId: number) => {
      const payer = providers.find(({ id }) => id === playerId);
      if (payer) return -(payer.gold || evenShare);
      const isWinner = playerId === reason.p_id;
      return isWinner ? gold : 0;
    };

    const scores = model.players.map(({ id }) => scoreOf(id));
    return { scores, text: paymentTexts(model, [reason]).join(',') };
  });

  return tableMessage(battle.PAYMENT_HISTORY, { payments });
}
