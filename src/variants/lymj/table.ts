import { globalData } from '../../core/state/GlobalData.ts';
import type { SeatTiles, Tile } from '../../table/board/Board.ts';
import { sortHand } from '../../table/board/order.ts';
import { queuedScoreHandlers } from '../../table/client/mahjongSteps.ts';
import type { mjClientBase } from '../../table/client/mjClientBase.ts';
import { mjDataBase, withPerHandFields } from '../../table/client/mjDataBase.ts';
import { defineSteps } from '../../table/client/steps.ts';
import { handleWin } from '../../table/client/turns.ts';
import { handRecordFields, recordSteps } from '../../table/families/handRecord.ts';
import { wildFlipSteps } from '../../table/families/wildFlip.ts';
import { mahjongTable } from '../../table/mahjong.ts';
import type { MessageOf } from '../../table/protocol/TableMessages.ts';
import { winsStep } from '../../table/shows/showWins.ts';
import { showForm } from '../../ui/forms/showForm.ts';
import { FLIGHT_SECONDS, KONG_WIN_CODE, winWithKong } from './ciHu.ts';
import { messages } from './messages.ts';

export class lymjData extends withPerHandFields(handRecordFields, mjDataBase) {
  override hava_dachulztip = false;
  override readonly lessAfterMove = 1;
  override gameConfig = { JianziHu: '见字胡', Tingcount: 99 };
  override bigHuType = new Set(['清一色']);

  /** Sorts wild tiles within their own suit. */
  override sortTiles({ hand, givenUpSuit }: SeatTiles): Tile[] {
    return sortHand(hand, [], givenUpSuit);
  }
}

/** A message that determines the wild tile or restores it. Only the former contains the tile that was turned up. */
type WildMessage = Partial<MessageOf<typeof messages.OPT_FAN_LAIZI>> & MessageOf<typeof messages.Reconect_SELF>;

/** Returns what the panel of the wild tile shows. `kind` is the mark on wild tiles. */
const wildPanelContent = ({ laizp: turnedTile, laiz: wildTile }: WildMessage) => ({
  paiVal: wildTile,
  piziVal: turnedTile ? [turnedTile] : [],
  kind: 'ci',
});

/** Shows the win. The winner also sees the kong and the wild tile drop onto their hand. */
async function showKongWin(client: mjClientBase, message: MessageOf<typeof messages.KONG_WIN>): Promise<void> {
  const winAnimation = handleWin(client, message, 'cihu');

  const isOwn = message.pSite === globalData.mySite;
  if (isOwn) {
    showForm('uigamelymjfly', message);
    await client.gameDesk.wait(FLIGHT_SECONDS);
  }

  await winAnimation;
}

export default mahjongTable({
  messages,
  data: lymjData,
  steps: defineSteps(messages, {
    ...wildFlipSteps('uigameLaizi_lymj', wildPanelContent),
    ...recordSteps,
    [KONG_WIN_CODE]: { change: winWithKong, play: showKongWin, holdSeconds: 3 },
    WIN_ANIMATION: winsStep,
  }),
  arrivals: queuedScoreHandlers,
  replaces: { UiGameOper: 'uiGamelymjOper' },
  details: 'UiGamelymjResult',
});
