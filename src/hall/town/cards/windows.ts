import './UiCard.ts';
import './UiGetCard.ts';
import './UiMedal.ts';
import './UiTownShop.ts';
