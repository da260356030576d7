import './cardChoices.ts';
import './uiActGameArtifact.ts';
import './uiActHZStart.ts';
import './uiActStartGodCard.ts';
import './uiGamebgbjgBuyTip.ts';
import './uiGamebgbjgpochangift.ts';
import './uiPropRewards_Pelm.ts';
