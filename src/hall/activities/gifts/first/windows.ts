import './firstPack.ts';
import './uiActFirstPayGift.ts';
