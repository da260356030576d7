import { handResultLayout } from '../../../table/families/handResult.ts';
import { revealLayout } from '../../../table/families/tileReveal.ts';
import { settlementLayout } from '../../../table/screens/settlementLayout.ts';
import { scoreLayout } from '../../../table/screens/uigamegoldscore.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { BigWin } from '../BigWin.ts';
import { Horses } from '../Horses.ts';
import { BountyTiles, bountyLayout } from './BountyTiles.ts';
import { boardLayout, FlagBoard } from './FlagBoard.ts';
import { FlagInfo, infoLayout } from './FlagInfo.ts';
import { BountyResult, BountySettlement } from './settlement.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    uigamexsZhanqiInfo: FlagInfo;
    uigamexskwxdiss: BountySettlement;
    uigamexskwxresult: BountyResult;
    uigamexskwxmaima: Horses;
    uigamexskwxAnimation: BigWin;
  }
}

window('ui_bounty://uigamexsPai', bountyLayout)(BountyTiles);
window('ui_bounty://uigamexskwxuserflg', boardLayout)(FlagBoard);
window('ui_bounty://uigamexsZhanqiInfo', infoLayout)(FlagInfo);
window('ui_bounty://uigamexskwxdiss', settlementLayout)(BountySettlement);
window('ui_bounty://uigamexskwxresult', handResultLayout)(BountyResult);
// Unused so far: the table opens the windows that the other 卡五星 games use.
window('ui_bounty://uigamexskwxmaima', revealLayout)(class extends Horses {});
window('ui_bounty://uigamexskwxAnimation', scoreLayout)(class extends BigWin {});
