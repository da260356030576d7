import './uiActDragonBoat.ts';
import './uiActMonopoly.ts';
import './uiActMonopolyGift.ts';
import './uiActMonopolyShop.ts';
