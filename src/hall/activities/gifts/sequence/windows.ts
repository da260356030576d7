import './uiActSequenceBuy.ts';
import './uiActSequenceGift.ts';
