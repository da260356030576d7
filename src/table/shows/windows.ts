import './envelopes/UiActGameHongbao.ts';
import './jackpot/uigamejackpot.ts';
import './uigameBigHu.ts';
import './uiGameCameraShow.ts';
