import { globalData } from '../../core/state/GlobalData.ts';
import { hub } from '../../hub.ts';
import type { Board } from '../../table/board/Board.ts';
import { declareWithDiscard } from '../../table/board/changes.ts';
import { mahjongSteps } from '../../table/client/mahjongSteps.ts';
import type { SeatMarks } from '../../table/client/mjDataBase.ts';
import { defineSteps, extendChange } from '../../table/client/steps.ts';
import { handleDiscard, handleOfferWithLight, showDeclaringDiscard } from '../../table/client/turns.ts';
import { mjTools } from '../../table/mjTools.ts';
import { Opt_Enum_MJ } from '../../table/protocol/codes.ts';
import type { Seat } from '../../table/protocol/seats.ts';
import type { MessageOf } from '../../table/protocol/TableMessages.ts';
import { ALONE_LEVEL, levelName } from './levels.ts';
import { tg as messages } from './messages.ts';
import { kongStep, tianjin, tianjinData } from './table.ts';

/** Names of the parts of a score in friend rooms and in coin rooms. */
const FRIEND_PARTS = ['胡分', '杠分', '铲分', '独暴分', '上台分'];
const COIN_PARTS = ['坐庄', '杠', '上台', '独暴', '铲'];

class tianjtgData extends tianjinData {
  override readonly showsAdvice = true;
  override readonly partNames = globalData.isAmongFriends() ? FRIEND_PARTS : COIN_PARTS;

  override seatMarks(seat: Seat): SeatMarks {
    const { badges = [], ...marks } = super.seatMarks(seat);
    const level = this.board.seats[seat]?.declared ?? null;
    if (level === null) return { ...marks, badges };
    return { ...marks, badges: [...badges, { words: levelName(level), color: 'gold' }] };
  }

  protected override winMultipliers(seat: Seat): string[] {
    const level = this.board.seats[seat]!.declared;
    return level === null ? [] : [levelName(level)];
  }
}

/** Returns the level at which a player declares a ready hand. The message contains it in place of a second tile. */
const levelOf = ({ paiArr }: MessageOf<typeof messages.SHANG_DA_TAI>) => paiArr[1]!.paiVal;

/** Restores which players have declared a ready hand, and at which level. */
function restoreLevels(board: Board, { tingdataArr }: MessageOf<typeof messages.Reconect_SELF>): void {
  for (const [site, { isdubao, shangtaiNum: level }] of tingdataArr.entries()) {
    if (isdubao > 0) board.seats[site]!.declared = ALONE_LEVEL;
    else if (level > 0) board.seats[site]!.declared = level;
  }
}

/**
 * On this table, players can declare a ready hand, either without a level or at a level that equals their number of
 * wild tiles.
 */
export default tianjin({
  messages,
  data: tianjtgData,
  steps: defineSteps(messages, {
    FENGTOU_GANG_ZFB: kongStep(messages.FENGTOU_GANG_ZFB),
    FENGTOU_GANG_DNXB: kongStep(messages.FENGTOU_GANG_DNXB),
    DU_BAO: {
      change: declareWithDiscard(),
      play: showDeclaringDiscard(messages.DU_BAO),
      holdSeconds: 2,
      isOptimistic: true,
    },
    SHANG_DA_TAI: {
      change: declareWithDiscard({ level: levelOf }),
      play: (client, message) => {
        const sign = `shangtai-${levelOf(message)}`;
        void hub.uiManager.get_loaded_ui('UiGameMain')?.show_sign(mjTools.site_2_index(message.pSite), sign);
        return handleDiscard(client, message);
      },
      holdSeconds: 2,
      isOptimistic: true,
    },
    Reconect_SELF: extendChange(mahjongSteps[messages.Reconect_SELF], restoreLevels),
    OPT_OPERLIST: { play: handleOfferWithLight, holdSeconds: 0 },
  }),
  calls: { [Opt_Enum_MJ.DU_BAO]: { sign: 'dubao-alone' } },
  replaces: { UiGameOper: 'uiGameTianjtgOper', uigamescore: 'uigametgscore' },
  details: 'UiGametgResult',
});
