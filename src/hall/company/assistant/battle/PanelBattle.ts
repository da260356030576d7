import { D } from '../../../../core/config/D.ts';
import { format } from '../../../../core/tools/numbers.ts';
import { OneAtATime } from '../../../../core/tools/OneAtATime.ts';
import { MAX_COVER_SECONDS } from '../../../../core/tools/retryUntilReply.ts';
import { serverTime } from '../../../../core/tools/serverTime.ts';
import { formatTime_obj } from '../../../../core/tools/times.ts';
import { withWaitingOverlay } from '../../../../core/tools/withWaitingOverlay.ts';
import { type AssistantData, AssistantState } from '../../../../core/wire/hall/assistants.ts';
import { registerClass } from '../../../../engine/registry.ts';
import { trackLatest } from '../../../../engine/trackLatest.ts';
import { stopTweens, tween } from '../../../../engine/tween.ts';
import { transformOf } from '../../../../engine/widgets/UITransform.ts';
import { hub } from '../../../../hub.ts';
import { askToConfirm } from '../../../../net/questions.ts';
import { roomRow } from '../../../../services/rooms/roomRows.ts';
import { UIEventListener } from '../../../../ui/click/UIEventListener.ts';
import { narrowNote } from '../../../../ui/kit/elements/answerNote.ts';
import { group, setText, text } from '../../../../ui/kit/elements/basic.ts';
import { btn } from '../../../../ui/kit/elements/buttons.ts';
import { list } from '../../../../ui/kit/elements/lists.ts';
import { autoLayout } from '../../../../ui/kit/elements/rows.ts';
import type { NodeProps } from '../../../../ui/kit/layout.ts';
import { INK } from '../../../../ui/kit/palette.ts';
import { sortGames } from '../reports/games.ts';
import { signedAmount } from '../rules/report.ts';
import { assistantService } from '../service/assistantService.ts';
import { amountCard, showAmount } from './holding.ts';
import { risingPanel, risingPanelLayout, risingPanelOf } from './RisingPanel.ts';
import { recordItem, showGame } from './recordItem.ts';
import { watchAssistant } from './watchAssistant.ts';

declare module '../../../../ui/kit/layout.ts' {
  interface Kinds {
    PanelBattle: PanelBattle;
  }
}

const FOLDED_HEIGHT = 268;
const UNFOLDED_HEIGHT = 500;
const FOLD_TIME = 0.1;

const buttonStyle = { size: [206, 56], fontSize: 26 } as const;
const titleStyle = { anchor: [0, 0.5], align: 'left', fit: 'cut', fontSize: 24, weight: 700 } as const;

const panelLayout = risingPanelLayout(FOLDED_HEIGHT, {
  'head@': group(
    { at: [0, FOLDED_HEIGHT] },
    {
      'lb_changci@Label': text('', { at: [-232, -40], size: [350, 34], ...titleStyle }),
      'lb_time@Label': text('', { at: [-232, -72], anchor: [0, 0.5], fontSize: 20, color: INK.second }),
      'btn_showrecord@': btn('', { at: [182, -54], size: [100, 52], fontSize: 24, color: 'paper' }),
    },
  ),
  'record_Scrollview@ListView': list({
    at: [-8, 292],
    size: [452, 226],
    item: recordItem,
    gap: 6,
    hidden: true,
  }),
  'recordNote@AnswerNote': narrowNote('暂无记录', { at: [-8, 292], color: INK.faded }),
  'have@': amountCard(-158, 'art://item-coin', '持有'),
  'get@': amountCard(0, 'art://item-coin-some', '输赢'),
  'box@': amountCard(158, 'art://item-lucky-bag-red', '福袋'),
  buttons: autoLayout(
    { at: [0, 53], layout: { spacingX: 22 } },
    {
      'btn_battlestop@': btn('停止派遣', { ...buttonStyle, color: 'red' }),
      'btn_battlestoped@': btn('本局后返回', { ...buttonStyle, color: 'off' }),
      'btn_battlewatch@': btn('观战', { ...buttonStyle, color: 'jade' }),
    },
  ),
});

/**
 * Panel that shows how an assistant is doing on a dispatch, during which she plays at tables on her own to win coins.
 */
@registerClass('PanelBattle')
export class PanelBattle extends risingPanelOf(panelLayout) {
  private data: AssistantData | null = null;
  private isShowRecord = false;
  /** Whether the assistant has been at a table since the panel opened. */
  private hasPlayed = false;
  private readonly requests = new OneAtATime();

  override onLoad(): void {
    super.onLoad();
    this.setRecordOpen(false, { animate: false });
    UIEventListener.Get(this.btn_showrecord).Click(() => this.setRecordOpen(!this.isShowRecord));
    UIEventListener.Get(this.btn_battlestop).Click(() => void this.runOnce(callBack));
    UIEventListener.Get(this.btn_battlewatch).Click(() => void this.runOnce(openTable));
    this.schedule(() => this.refreshTime(), 1);
  }

  setData(record: AssistantData): void {
    const isSameAssistant = record.assistant_id === this.data?.assistant_id;
    this.data = record;
    if (!isSameAssistant) {
      this.hasPlayed = false;
      this.setRecordOpen(false, { animate: false });
    }

    // While the assistant is between two tables, keep showing the coins that she has won so far.
    const isPlaying = record.assistant_status1 === AssistantState.PLAYING;
    const isBetweenTables = !isPlaying && this.hasPlayed;
    if (!isBetweenTables) this.showCoins(record, isPlaying);
    if (isPlaying) this.hasPlayed = true;

    this.showState(record);
    this.refreshTime();
    if (this.isShowRecord) void this.loadGames();
  }

  /** Shows where the assistant is playing, and the buttons that can be used now. */
  private showState({ assistant_status1: state, assistant_status3, room_id }: AssistantData): void {
    const isPlaying = state === AssistantState.PLAYING;
    const room = roomRow(room_id);
    this.lb_changci.text = isPlaying && room ? `[${room.rulename}] ${room.roomname}` : '正在匹配中，请耐心等待...';

    // Once the player has called her back, she still finishes the current hand.
    const returnsAfterHand = isPlaying && assistant_status3 === 1;
    this.btn_battlestoped.active = returnsAfterHand;
    this.btn_battlestop.active = !returnsAfterHand;
    this.btn_battlewatch.active = state !== AssistantState.MATCHING;
  }

  protected override onClosed(): void {
    this.hasPlayed = false;
    this.setRecordOpen(false);
  }

  private showCoins({ gold_num_1: stake, gold_num_2: coins, bag_golds: inBags }: AssistantData, isPlaying: boolean) {
    const change = isPlaying ? coins - stake : 0;
    showAmount(this.have, format(coins));
    showAmount(this.get, signedAmount(change), change);
    showAmount(this.box, `+${format(inBags)}`, inBags);
  }

  /** Shows how long the assistant has been out. */
  private refreshTime(): void {
    const startTime = this.data?.expire_time;
    if (!startTime) {
      this.lb_time.text = '';
      return;
    }

    const { d, h, m, s } = formatTime_obj(Math.max(0, serverTime.now() / 1000 - startTime));
    this.lb_time.text = `已进行：${24 * d + h}小时${m}分钟${s}秒`;
  }

  // ---- hands of this dispatch

  /** Unfolds the panel to list the hands of this dispatch, or folds it again. */
  private setRecordOpen(isOpen: boolean, { animate = true } = {}): void {
    this.isShowRecord = isOpen;
    setText(this.btn_showrecord, isOpen ? '收起' : '记录');
    this.changeHeight(isOpen ? UNFOLDED_HEIGHT : FOLDED_HEIGHT, animate);

    // The list appears when its hands have loaded, and starts with the newest one.
    this.record_Scrollview.node.active = false;
    this.record_Scrollview.clear();
    this.recordNote.node.active = isOpen;
    this.recordNote.showState('loading', 0);
    // Ignore the response to an earlier request, because the list may be closed now.
    trackLatest(this);
    if (isOpen) void this.loadGames();
  }

  private changeHeight(newHeight: number, animate: boolean): void {
    const panelSize = transformOf(this.panel);
    const setHeight = (height: number) => {
      // The head stays at the panel's upper edge.
      this.head.y = height;
      panelSize.height = height;
    };

    stopTweens(this.head);
    if (animate) tween(this.head).count(FOLD_TIME, panelSize.height, newHeight, setHeight, { ease: 'sineIn' }).start();
    else setHeight(newHeight);
  }

  private async loadGames(): Promise<void> {
    const { assistant_id, expire_time: startTime } = this.data!;
    const isCurrent = trackLatest(this);
    const reply = await assistantService.getBattleRecord({ assistant_id });
    if (!isCurrent()) return;

    if (!reply) {
      // If the request failed, keep the hands that are already shown.
      const isListShown = this.record_Scrollview.node.active;
      if (isListShown) return;

      hub.UiToast.showToast('获取战绩失败');
      this.setRecordOpen(false);
      return;
    }

    // The reply also contains hands of earlier dispatches.
    const games = reply.assistant_record.filter(({ start_time }) => start_time >= startTime);
    this.recordNote.showState('loaded', games.length);
    this.record_Scrollview.node.active = true;
    this.record_Scrollview.show(assistant_id, sortGames(games), showGame);
  }

  // ---- buttons

  private async runOnce(sendRequest: (record: AssistantData) => Promise<unknown>): Promise<void> {
    const { data } = this;
    if (data) await this.requests.run(() => sendRequest(data));
  }
}

/** Takes the player to the assistant's table, and shows a waiting overlay until it opens. */
const openTable = (record: AssistantData): Promise<void> =>
  withWaitingOverlay(watchAssistant(record), MAX_COVER_SECONDS);

/** Calls the assistant back early if the player accepts that this costs her a part of the coins. */
async function callBack({ assistant_id }: AssistantData): Promise<void> {
  const punishment = D.assistant[assistant_id]?.stopPunish ?? 0;
  const message = `停止派遣会扣除本次派遣剩余金币总额的${punishment}%\n是否确认？`;
  const isConfirmed = await askToConfirm({ message, ok: '确定', cancel: '取消' });
  if (isConfirmed) await assistantService.setBattleStop({ assistant_id });
}

export const battlePanel = (place: NodeProps) => risingPanel<'PanelBattle'>(place, panelLayout, PanelBattle);
