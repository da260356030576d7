import { serverTime } from '../../../../core/tools/serverTime.ts';
import { AssistantState } from '../../../../core/wire/hall/assistants.ts';
import type { Node } from '../../../../engine/Node.ts';
import { hub } from '../../../../hub.ts';
import { openForm } from '../../../../ui/forms/showForm.ts';
import type { UiAssistantMain } from '../main/UiAssistantMain.ts';
import type { UiAssistantResult } from '../reports/UiAssistantResult.ts';
import { dispatchRooms } from '../rules/dispatchRooms.ts';
import { GuideStage } from '../rules/dueStage.ts';

export interface Step {
  words: string;
  /** Opens the part of the window that this step of the tutorial explains, and returns its node. */
  at(main: UiAssistantMain): Node | undefined | Promise<Node | undefined>;
}

/** For tutorial texts that aren't about a visible part of the window, the assistant herself is highlighted. */
const assistantFigure = ({ assistantComp }: UiAssistantMain) => assistantComp.tapArea;

// The samples below show each assistant as owned, because the player may be looking at one they don't own.

/**
 * Opens the panel where the player chooses how many coins the assistant takes along. She is shown as idle, because the
 * panel can't be opened while she is out playing.
 */
function openStakePanel(main: UiAssistantMain) {
  main.showSample({ is_lock: 1, assistant_status1: AssistantState.IDLE }, true);
  return main.panel_setbattle;
}

/** Opens the panel for a running dispatch, as if the assistant were winning. */
function openBattlePanel(main: UiAssistantMain) {
  main.showSample({
    is_lock: 1,
    assistant_status1: AssistantState.PLAYING,
    assistant_status3: 0,
    room_id: dispatchRooms()[0],
    expire_time: serverTime.now() / 1000,
    gold_num_1: 10_000,
    gold_num_2: 15_000,
    bag_golds: 0,
  });

  return main.panel_battle;
}

function showReportButton(main: UiAssistantMain): Node {
  main.showSample({ is_lock: 1, assistant_status1: AssistantState.BACK });
  return main.btn_getreport;
}

const openSampleReport = () =>
  openForm('UiAssistantResult', { assistant_id: 1, isGuide: true }) as Promise<UiAssistantResult | null>;

/** The steps of each tutorial, by stage. */
export const LESSONS: Record<number, Step[]> = {
  [GuideStage.WELCOME]: [
    { words: '欢迎主人来到助理系统，现在让我来带你熟悉一下各个功能吧~', at: assistantFigure },
    {
      words: '每个助理都有两种属性\n技巧值：越高打牌越强！\n幸运值：越高摸牌运气越好！',
      at: (main) => main.box_skill,
    },
    { words: '亲密度影响助理的幸运值，可以通过打赏和送礼增加！', at: (main) => main.box_cohesion },
    {
      words: '提升星级可以提高技巧值，和派遣携带金币上限！\n可以通过补充经验道具提高经验。',
      at: (main) => main.box_star,
    },
    { words: '接下来让我们看看助理们的能力吧！', at: assistantFigure },
  ],
  [GuideStage.CHOICE]: [
    { words: '主人，您激活了新的助理，点这里切换查看！', at: (main) => main.root_l },
    {
      words: '激活助理可以切换大厅的形象，还可以在牌局中帮您托管哦!（需要体力）~',
      at: ({ btn_active1, btn_active2 }) => (btn_active1.active ? btn_active1 : btn_active2),
    },
    { words: '高品质的助理，能够一次性派遣更多金币！', at: assistantFigure },
  ],
  [GuideStage.DISPATCH]: [
    { words: '点击发起派遣', at: (main) => openStakePanel(main).btn_battlestart },
    { words: '停止派遣可强行召回助理', at: (main) => openBattlePanel(main).btn_battlestop },
    { words: '观战可以查看助理打牌', at: (main) => openBattlePanel(main).btn_battlewatch },
    { words: '派遣结束了，看看战报吧！', at: showReportButton },
    { words: '这里查看战绩信息！', at: async () => (await openSampleReport())?.figures },
    { words: '点击领取所有奖！', at: () => hub.uiManager.get_loaded_ui('UiAssistantResult')?.btn_open },
  ],
  [GuideStage.ENERGY]: [
    {
      words: '派遣会消耗助理体力，体力为0后无法派遣，也不会托管代打了，请及时补充体力！',
      at: (main) => main.box_energy,
    },
  ],
};
