import './uiActAirddropGift.ts';
import './uiActC10Airdrop.ts';
import './uiActTofraGift.ts';
import './uiActTofraGiftCode.ts';
