import './cheapGifts.ts';
import './uiActCheapbean.ts';
import './uiActDiscountGift.ts';
