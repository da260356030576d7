import { globalData } from '../../core/state/GlobalData.ts';
import { scoresInTurn } from '../../table/client/mahjongSteps.ts';
import { askForStake, showStakes, showWaiting, stakeSteps, withStakes } from '../../table/families/stakes.ts';
import type { MessageOf } from '../../table/protocol/TableMessages.ts';
import { tdh as messages } from './messages.ts';
import { STAKES } from './stakeNames.ts';
import { tianjin } from './table.ts';

const WINDOW = 'UiGameTianjtdhjiapiao';

export class tianjtdhData extends withStakes((stake) => STAKES[stake] ?? `${stake}炮`) {}

/** Before the deal everybody chooses for how much more he plays. */
export default tianjin({
  messages,
  data: tianjtdhData,
  arrivals: scoresInTurn,
  steps: {
    ...stakeSteps(WINDOW),
    300: {
      play: (client, { infoList }: MessageOf<typeof messages, 300>) => {
        if (infoList[globalData.mySite]?.PiaoOver) return askForStake(client, WINDOW);
        if (infoList.some(({ PiaoOver }) => PiaoOver)) return showWaiting(WINDOW);
        const stakes = infoList.map(({ piao }) => piao);
        return showStakes(client, WINDOW, stakes);
      },
      hold: 5,
    },
  },
  replaces: { uigamescore: 'uigamescoretdh' },
  details: 'UiGameResult',
});
