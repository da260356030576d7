import { mahjongTable } from '../../table/mahjong.ts';
import { maipaimjClient } from './maipaimjClient.ts';
import { maipaimjData } from './maipaimjData.ts';

/** Mahjong for one player, who buys the wall's tiles. */
export default mahjongTable({
  data: maipaimjData,
  makeClient: () => new maipaimjClient(),
  replaces: { UiGameOper: 'uigameoper_maipaimj', uiGameting: 'uimaipaiTing' },
});
