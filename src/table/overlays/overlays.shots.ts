/*
 * Sets up two demo scenes of table overlays. Both put the example board on the table before they
 * open their form; the second also sets the session and room rule, then opens the menu of the main
 * form.
 */
import { D } from '../../core/config/D.ts';
import { setSession } from '../../demo/setSession.ts';
import { openForm } from '../../demo/shots.ts';
import { hub } from '../../hub.ts';
import { tileValues } from '../board/notation.ts';
import { createExampleBoard, showBoard } from '../exampleTable.ts';

/**
 * The tile count and the tile list come from the same text, so they can't disagree when a hand is
 * edited.
 */
const players = ['', '123条 456万 东东 南南', '234筒 67万 999条 中中', '13579条 13579万 发发'].map((text) => ({
  handNum: tileValues(text).length,
  paiArr: tileValues(text).map((paiVal) => ({ paiVal, paiflg: 0 })),
}));

export const shots = {
  tableTip: async () => {
    await showBoard(createExampleBoard());
    await openForm('uiGametips', '您是庄家，请出牌!', 0);
  },
  /** The other players' tiles as a tester sees them, and the menu that opens this view. */
  testHands: async () => {
    await showBoard(createExampleBoard());
    setSession({ mySite: 0 });
    D.roomRule = {};
    await openForm('uigameShowAiPai', { playerNum: players.length, players });

    const main = await hub.uiManager.getUiFrmPromise('UiGameMain');
    main!.show();
    void main!.set_menuVisible(true);
  },
};
