import './uiActDoubleCardPack.ts';
import './uiActDressExperience.ts';
import './uiActMonthCard.ts';
import './uiActSuperMonthCard.ts';
