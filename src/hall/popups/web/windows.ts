import './UiHtml.ts';
import './uiThirdH5Game.ts';
import './uiwebview.ts';
