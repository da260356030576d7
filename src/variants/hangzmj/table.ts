import { globalData } from '../../core/state/GlobalData.ts';
import { tableData } from '../../core/state/openTable.ts';
import { hub } from '../../hub.ts';
import type { Board } from '../../table/board/Board.ts';
import { changes, tileOf } from '../../table/board/changes.ts';
import type { MjSoundBase } from '../../table/client/MjSoundBase.ts';
import { mahjongSteps } from '../../table/client/mahjongSteps.ts';
import type { mjClientBase } from '../../table/client/mjClientBase.ts';
import { mjDataBase, type SeatMarks, withPerHandFields } from '../../table/client/mjDataBase.ts';
import { defineSteps } from '../../table/client/steps.ts';
import { handleDiscard, updateReadyHand } from '../../table/client/turns.ts';
import { handRecordFields, recordSteps } from '../../table/families/handRecord.ts';
import { wildFlipSteps } from '../../table/families/wildFlip.ts';
import { mahjongTable } from '../../table/mahjong.ts';
import { mjTools } from '../../table/mjTools.ts';
import { showRuleTip } from '../../table/overlays/showTip.ts';
import { Opt_Enum_MJ } from '../../table/protocol/codes.ts';
import type { common } from '../../table/protocol/common.ts';
import type { Seat } from '../../table/protocol/seats.ts';
import type { MessageOf } from '../../table/protocol/TableMessages.ts';
import { SIGN_SECONDS } from '../../table/screens/announceOper.ts';
import { messages } from './messages.ts';

/**
 * `bindingSeat` is the seat that has discarded a wild tile, or -1. Until that player discards an ordinary tile, the
 * other players must discard what they draw.
 */
class hangzmjData extends withPerHandFields({ bindingSeat: -1 as Seat, ...handRecordFields }, mjDataBase) {
  override hava_dachulztip = false;
  override gameConfig = { JianziHu: '见字胡', Tingcount: 30 };

  override isHandFixed(seat: Seat): boolean {
    return this.bindingSeat >= 0 && this.bindingSeat !== seat;
  }

  override seatMarks(seat: Seat): SeatMarks {
    const marks = super.seatMarks(seat);
    return seat === this.bindingSeat ? { ...marks, sign: 'piao', glows: true } : marks;
  }
}

const dataOf = (client: mjClientBase) => client.data as hangzmjData;

/**
 * Applies a discard. If a player must discard the tile they have just drawn, its value is filled in first: the board
 * doesn't know the drawn tiles of other players, and so couldn't find the discarded one.
 */
function applyDiscard(board: Board, message: MessageOf<typeof common.OPT_CHU_PAI>): void {
  const { pSite, paiArr } = message;
  const [drawnTile] = board.seats[pSite]?.drawn ?? [];
  const mustDiscardDrawnTile = tableData(hangzmjData).isHandFixed(pSite);
  const isDrawnTileHidden = drawnTile && !drawnTile.value;
  if (mustDiscardDrawnTile && isDrawnTileHidden) Object.assign(drawnTile, tileOf(paiArr[0]!));

  const applyCommonDiscard = changes[messages.OPT_CHU_PAI]!;
  applyCommonDiscard(board, message);
}

/**
 * Shows a discard. After a wild tile, the other players must discard what they draw, until the player who discarded it
 * discards an ordinary tile.
 */
function showDiscard(client: mjClientBase, message: MessageOf<typeof common.OPT_CHU_PAI>): Promise<void> {
  const { pSite, paiArr } = message;
  const data = dataOf(client);
  const isWild = data.board.wild.includes(paiArr[0]!.paiVal);

  const endsBinding = !isWild && data.bindingSeat === pSite;
  if (isWild) data.bindingSeat = pSite;
  if (endsBinding) data.bindingSeat = -1;

  const discardShown = handleDiscard(client, message);
  // Called after the discard because each voice clip cuts off the previous one, and this one must be heard.
  if (isWild) announceWild(pSite);

  const isPlayerBound = isWild && data.isHandFixed(globalData.mySite);
  if (isPlayerBound) client.gameDesk.scheduleOnce(() => explainBinding(pSite), SIGN_SECONDS);

  return discardShown;
}

function announceWild(site: Seat): void {
  const { OPT_CHU_PAI } = Opt_Enum_MJ;
  void hub.uiManager.get_loaded_ui('UiGameMain')?.show_oper(mjTools.site_2_index(site), OPT_CHU_PAI, 'piao');
  void (globalData.gameSound as MjSoundBase).playOper(site, OPT_CHU_PAI);
}

/** Tells a player why most of their tiles are locked. The text appears next to the seat that has discarded a wild tile. */
const explainBinding = (site: Seat): void =>
  showRuleTip(mjTools.site_2_index(site), '其他玩家暂时只能打刚摸到的牌', '飘财');

const flipSteps = wildFlipSteps('uigameLaizi_hangzmj');

export default mahjongTable({
  messages,
  data: hangzmjData,
  steps: defineSteps(messages, {
    ...flipSteps,
    ...recordSteps,
    OPT_CHU_PAI: { ...mahjongSteps[messages.OPT_CHU_PAI], change: applyDiscard, play: showDiscard },
    OPT_TINGDATA: {
      ...mahjongSteps[messages.OPT_TINGDATA],
      play: (client, message) => {
        updateReadyHand(client, message);
        // Players who must discard what they draw don't see which tiles they wait for.
        if (client.data.isHandFixed(message.site)) hub.uiManager.HideFrm('uiGameting');
      },
    },
    Reconect_SELF: {
      ...flipSteps[messages.Reconect_SELF],
      play: (client, message) => {
        const isSeat = !!client.data.board.seats[message.psite];
        if (isSeat) dataOf(client).bindingSeat = message.psite;
        return flipSteps[messages.Reconect_SELF]!.play!(client, message);
      },
    },
    BINDING_SEAT: {
      play: (client, { psite }) => {
        if (psite === -1) dataOf(client).bindingSeat = -1;
      },
      holdSeconds: 0,
    },
  }),
  details: 'UiGamehangzmjResult',
  replay: 'wild',
});
