import { report } from '../../core/events/report.ts';
import { dovTools } from '../../core/tools/DovTools.ts';
import { OneAtATime } from '../../core/tools/OneAtATime.ts';
import { successOrShowRefusal } from '../../core/tools/replies.ts';
import { shareFor } from '../../core/tools/shareFor.ts';
import { withWaitingOverlay } from '../../core/tools/withWaitingOverlay.ts';
import type { ActivityDetail } from '../../core/wire/hall/activities.ts';
import type { Node } from '../../engine/Node.ts';
import { hub } from '../../hub.ts';
import { UIEventListener } from '../click/UIEventListener.ts';
import { window } from '../forms/UI_CONFIG.ts';
import { formOf } from '../forms/UiFrmBase.ts';
import { answerNote } from '../kit/elements/answerNote.ts';
import { group, image } from '../kit/elements/basic.ts';
import { fitPicture } from '../util/fitPicture.ts';
import { loadActivityDetail, PAGE_SIZE, type PageData, parseActivityData } from './activityPage.ts';
import { Jump, jumpBtn, showJumpBtn } from './jumpBtn.ts';

const layout = group(
  { name: 'uiactpicture', size: PAGE_SIZE },
  {
    'img@Sprite': image(null, { size: PAGE_SIZE, hidden: true }),
    'btn_act@': jumpBtn,
    'note@AnswerNote': answerNote('活动已结束'),
  },
);

export interface PictureData {
  /** Addresses of the picture. The activity's type decides which of the two is used. */
  url?: string;
  lottery_url?: string;
  /** What a tap on the picture does: a value of `Jump`. */
  jump?: number;
  /** The window that a tap opens: the id of a row in the table `systemUI`. */
  link?: number;
  share_id?: number;
  /** Not 0 once the player has claimed the reward that comes with the picture. */
  receive_reward_id?: number;
}

const PICTURE_TYPE = 1;
const LOTTERY_TYPE = 7;

/**
 * The page of an activity that is a single picture. A tap opens another window, shares the picture or claims a reward.
 */
@window('ui_act://prefab/uiactpicture', layout, 'UiActPicture')
export class UiActPicture extends formOf(layout) {
  currDetailData: PictureData = {};
  private page!: PageData;
  private detail: ActivityDetail | null = null;
  private readonly claims = new OneAtATime();

  private readonly jumpActions: Record<number, () => void> = {
    [Jump.GO]: () => this.goTo(this.currDetailData.link),
    [Jump.SHARE]: () => this.share(),
    [Jump.CLAIM]: () => void this.claim(),
  };

  override init(node: Node): void {
    super.init(node);
    this.note.retried.on(() => void this.reload(this.page));
    for (const tapTarget of [this.img.node, this.btn_act])
      UIEventListener.Get(tapTarget).Click(() => this.onGotoClick());
  }

  /** Loads the details of an activity and shows its picture. */
  override async reload(page: PageData): Promise<void> {
    const isCurrent = this.trackOpening();
    this.page = page;
    this.note.showState('loading', !!this.detail);

    const detail = await loadActivityDetail(page);
    if (!isCurrent()) return;

    if (detail) this.setUi(detail);
    // `detail` is undefined if the request has failed, and null if the activity has ended.
    const hasFailed = detail === undefined;
    this.note.showState(hasFailed ? 'failed' : 'loaded', !!this.detail);
  }

  /** Loads the picture again if the connection was lost before it arrived. */
  override renew(): void {
    if (!this.detail) void this.reload(this.page);
  }

  setUi(detail: ActivityDetail): void {
    this.detail = detail;
    this.currDetailData = parseActivityData<PictureData>(detail);
    this.updateButton();

    const { url, lottery_url } = this.currDetailData;
    const urlsByType: Record<number, string | undefined> = { [PICTURE_TYPE]: url, [LOTTERY_TYPE]: lottery_url };
    void this.showPicture(urlsByType[detail.act_type]);
    report('c_img_show', { act_id: detail.act_id });
  }

  /** Called when the player taps the picture or the button on it. */
  onGotoClick(): void {
    const reactsToTaps = this.detail?.act_type === PICTURE_TYPE;
    if (!reactsToTaps) return;

    const runAction = this.jumpActions[this.currDetailData.jump ?? 0];
    runAction?.();
  }

  /** Shows the button on the picture if a tap does something at the moment. */
  private updateButton(): void {
    const reactsToTaps = this.detail?.act_type === PICTURE_TYPE;
    showJumpBtn(this.btn_act, reactsToTaps ? this.currDetailData : {});
  }

  private async showPicture(url: string | undefined): Promise<void> {
    if (!url) return;
    const isCurrent = this.trackOpening();
    await hub.util_ui.setStatic(this.img, { url });
    if (isCurrent()) fitPicture(this.img, PAGE_SIZE);
  }

  /** Opens the window that the activity links to, and closes the activity center. */
  private goTo(link: number | undefined): void {
    if (!link) return;

    hub.activityManager.clearTaskShowList();
    dovTools.navTo(link);
    hub.uiManager.HideFrm('UiActMain');
  }

  /** Shares the picture. Afterwards, the player gets the reward unless they already have it. */
  private share(): void {
    shareFor(this, { type: this.currDetailData.share_id ?? 0 }, () => {
      const isClaimed = !!this.currDetailData.receive_reward_id;
      if (!isClaimed) void this.claim();
    });
  }

  /** Requests the reward of the activity. If the connection drops, the request is sent again after the next login. */
  private async claim(): Promise<void> {
    const { act_id } = this.detail!;
    const data = this.currDetailData;
    const { connections: previousConnections } = hub.msgHelper;

    const keepForLogin = true;
    const requestReward = () => hub.activityService.getActiveReward({ act_id }, undefined, keepForLogin);
    const response = await this.claims.run(() => withWaitingOverlay(requestReward()));
    if (!response) return;

    // If the request was sent again, a refusal means that the player already has the reward from the first one.
    const wasSentAgain = hub.msgHelper.connections !== previousConnections;
    const isClaimed = wasSentAgain || successOrShowRefusal(response);
    if (!isClaimed) return;

    data.receive_reward_id = 1;
    const isStillShown = data === this.currDetailData;
    if (isStillShown) this.updateButton();
  }
}
