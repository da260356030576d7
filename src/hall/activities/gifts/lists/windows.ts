import './uiActLevelGift.ts';
import './uiActQuickToRoom.ts';
import './uiActSuperGift.ts';
