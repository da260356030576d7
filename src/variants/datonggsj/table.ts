import { scoresInTurn } from '../../table/client/mahjongSteps.ts';
import { mjDataBase } from '../../table/client/mjDataBase.ts';
import { beginAndTell } from '../../table/client/turns.ts';
import { wildFlip } from '../../table/families/wildFlip.ts';
import { mahjong } from '../../table/mahjong.ts';
import { winsStep } from '../../table/shows/showWins.ts';
import { messages } from './messages.ts';

class datonggsjData extends mjDataBase {
  override hava_dachulztip = false;
  override gameConfig = { JianziHu: '见字胡', Tingcount: 30 };
  override bigHuType = new Set(['七小对', '一条龙', '清一色']);
}

export default mahjong({
  messages,
  data: datonggsjData,
  steps: {
    ...wildFlip('uigameLaizi_datonggsj'),
    30: { play: beginAndTell, hold: 0 },
    322: winsStep,
  },
  arrivals: scoresInTurn,
  details: 'UiGamedatonggsjResult',
  replay: 'wild',
});
