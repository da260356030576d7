import './uiActChristmas.ts';
import './uiActDigBox.ts';
