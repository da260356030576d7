import './uiActHotSale.ts';
import './uiActHotSale_Panic.ts';
import './uiActRevengeGift.ts';
