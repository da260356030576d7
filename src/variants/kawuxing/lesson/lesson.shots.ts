/*
 * Builds a still picture of the lesson's first button step without running the script. The board
 * is filled from the same dealt tiles as in the lesson, then the kong is offered, and the guide
 * frames its tiles and points at the button.
 */
import { tableData } from '../../../core/state/openTable.ts';
import { app } from '../../../engine/app.ts';
import { hub } from '../../../hub.ts';
import { emptyBoard, handOf } from '../../../table/board/Board.ts';
import { GameDesk } from '../../../table/desk/GameDesk.ts';
import { Opt_Enum_MJ } from '../../../table/protocol/codes.ts';
import { showKwx, showOffer } from '../exampleKwx.ts';
import { kwxData } from '../kwxData.ts';
import { dealtTiles, KONG_TILE } from './deal.ts';
import lesson from './table.ts';

async function table(): Promise<void> {
  const board = emptyBoard(3);
  for (const { paiVal, paiOwner } of dealtTiles) board.seats[paiOwner]!.hand.push({ value: paiVal, flag: 0 });
  // Of the 14 tiles dealt to the player, the last becomes the drawn tile and 13 stay in the hand.
  board.seats[0]!.drawn = board.seats[0]!.hand.splice(-1);
  await showKwx(0, lesson, (data: kwxData) => Object.assign(data, { waits: [], raises: [], userHuNum: [] }), board);
  hub.uiManager.HideFrm('uigameshiykwxbupai');
}

export const shots = {
  GuideDialog: async () => {
    await table();
    await showOffer([[Opt_Enum_MJ.OPT_AGANG, '44444筒']]);

    const guide = await hub.uiManager.getUiFrmPromise('GuideDialog');
    guide!.show();

    // Matches by value, so the frame spans all six copies, although the kong takes five.
    const tiles = handOf(tableData(kwxData).board.seats[0]!).filter(({ value }) => value === KONG_TILE);
    guide!.showKuang([tiles], app.scene.root.componentBelow(GameDesk)!);
    guide!.showStep('guide_1', 'gang');
  },
};
