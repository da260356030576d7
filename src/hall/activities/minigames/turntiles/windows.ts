import './uiActGoldGod.ts';
import './uiActHaiLao.ts';
