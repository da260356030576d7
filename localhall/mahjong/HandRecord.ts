import { Opt_Enum_MJ } from '../../src/table/protocol/codes.ts';
import { common } from '../../src/table/protocol/common.ts';
import type { Seat } from '../../src/table/protocol/seats.ts';
import type { ReplayOper } from '../../src/table/replay/replayFile.ts';
import type { Choice } from './Hand.ts';

const { OPT_CHI, OPT_PENG, OPT_MGANG, OPT_AGANG, OPT_BGANG, OPT_HU, OPT_GUO, OPT_PLAYERACTION } = Opt_Enum_MJ;
/** The offers and answers that a replay shows. */
const SHOWN_CODES: readonly number[] = [OPT_CHI, OPT_PENG, OPT_MGANG, OPT_AGANG, OPT_BGANG, OPT_HU, OPT_GUO];
/** The number of codes in a step for an offer or an answer. Unused ones are 0. */
const CODE_COUNT = 4;

/** Records what happens in a hand, for its replay. */
export class HandRecord {
  readonly steps: ReplayOper[] = [];

  add(steps: readonly ReplayOper[]): void {
    this.steps.push(...steps);
  }

  /** Records which moves a seat can choose from, if a replay shows any of them. */
  addOffer(pSite: Seat, choices: readonly Choice[]): void {
    const offeredCodes = SHOWN_CODES.filter((shownCode) => choices.some(({ code }) => code === shownCode));
    const canOnlyPass = offeredCodes.every((code) => code === OPT_GUO);
    if (canOnlyPass) return;

    const operlist = Array.from({ length: CODE_COUNT }, (_, index) => offeredCodes[index] ?? 0);
    this.steps.push({ operCode: common.OPT_OPERLIST, pSite, operlist });
  }

  /** Records an answer before its consequences, and removes it again if it is refused. */
  recordAnswer(seat: Seat, code: number, carryOut: () => boolean): boolean {
    const previousLength = this.steps.length;
    if (SHOWN_CODES.includes(code)) this.addAnswer(seat, code);

    const isAccepted = carryOut();
    if (!isAccepted) this.steps.length = previousLength;
    return isAccepted;
  }

  private addAnswer(pSite: Seat, code: number): void {
    // The list has a code for each seat, and this step only one answer.
    const operlist = new Array<number>(CODE_COUNT).fill(0).with(pSite, code);
    this.steps.push({ operCode: OPT_PLAYERACTION, pSite, operlist });
  }
}

interface SentTile {
  paiVal: number;
  paiflg?: number;
  paiIndex?: number;
  paiOwner?: Seat;
}

/** The fields of a table message that a replay can show. */
interface ShownFields {
  pSite?: Seat;
  paiArr?: readonly SentTile[];
  /** The tile that was turned up to determine the wild tile, and that wild tile. */
  laizp?: number;
  laiz?: number;
  /** The code and the tiles of a kong that wins at once. */
  optId?: number;
  PaiArr?: readonly SentTile[];
}

/** Converts a message of the table to steps in the record of the hand. */
export function toReplaySteps(id: number, message: ShownFields): ReplayOper[] {
  const { pSite = 0, paiArr = [], laizp = 0, laiz = 0, optId, PaiArr: kongTiles = [] } = message;

  // The deal is recorded as one step for each seat.
  if (id === common.OPT_FA_PAI) {
    const seats = new Set(paiArr.map(({ paiOwner = 0 }) => paiOwner));
    return [...seats].map((seat) => {
      const dealtTiles = paiArr.filter(({ paiOwner = 0 }) => paiOwner === seat);
      return replayStep(id, seat, dealtTiles);
    });
  }

  // Contains the turned-up tile, and all tiles that it has made wild.
  if (id === common.OPT_FAN_LAIZI) {
    const values = new Set([laizp, laiz, ...paiArr.map(({ paiVal }) => paiVal)]);
    const tiles = [...values].map((paiVal) => ({ paiVal }));
    return [replayStep(id, pSite, tiles)];
  }

  const step = replayStep(id, pSite, paiArr);
  // A kong that wins at once is recorded as two moves, the kong and the win.
  return optId ? [replayStep(optId, pSite, kongTiles), step] : [step];
}

const replayStep = (operCode: number, pSite: Seat, tiles: readonly SentTile[]): ReplayOper => ({
  operCode,
  pSite,
  paiArr: tiles.map(({ paiVal, paiflg = 0, paiIndex = 0, paiOwner = pSite }) => ({
    paiVal,
    paiflg,
    paiIndex,
    paifrom: paiOwner,
  })),
});
