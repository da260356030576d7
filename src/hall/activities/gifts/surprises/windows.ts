import './uiActThreeDaysGift.ts';
import './uiactsurprisegift.ts';
