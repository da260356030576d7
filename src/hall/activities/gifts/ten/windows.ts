import './uiActC10NewGift.ts';
import './uiActC10WeekCard.ts';
