import './uiBackpack_new.ts';
import './uiBackpackBuyTips.ts';
