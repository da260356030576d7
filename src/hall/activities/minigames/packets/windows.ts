import './UiActFreeHongbao.ts';
import './UiActHongyunfudai.ts';
