import { changes } from '../../table/board/changes.ts';
import type { mjClientBase } from '../../table/client/mjClientBase.ts';
import { mjDataBase } from '../../table/client/mjDataBase.ts';
import { beginAndTell } from '../../table/client/turns.ts';
import { wildFlip } from '../../table/families/wildFlip.ts';
import { mahjong } from '../../table/mahjong.ts';
import { Opt_Enum_MJ } from '../../table/protocol/codes.ts';
import type { MessageOf } from '../../table/protocol/TableMessages.ts';
import { messages } from './messages.ts';

class datonggsjData extends mjDataBase {
  override hava_dachulztip = false;
  override gameConfig = { JianziHu: '见字胡', Tingcount: 30 };
}

/** The winners' hands lie open before the coins change hands. */
function layOpen(client: mjClientBase, { players }: MessageOf<typeof messages, 322>): Promise<void> {
  return client.gameDesk.play_Leftpai({ playerNum: players.length, players }, () => {});
}

export default mahjong({
  messages,
  data: datonggsjData,
  steps: {
    ...wildFlip('uigameLaizi_datonggsj'),
    30: { play: beginAndTell, hold: 0 },
    322: { change: changes[501], play: layOpen, hold: 4 },
  },
  // The scores are shown as soon as it is their turn, also the last ones.
  arrivals: { [Opt_Enum_MJ.Gold_Score]: () => false },
  details: 'UiGamedatonggsjResult',
});
