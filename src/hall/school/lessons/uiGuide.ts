import { D, rowsOf } from '../../../core/config/D.ts';
import type { guideIDByName } from '../../../core/constants/guideIDByName.ts';
import { EventName } from '../../../core/events/EventName.ts';
import { globalData } from '../../../core/state/GlobalData.ts';
import { env } from '../../../engine/env.ts';
import type { Node } from '../../../engine/Node.ts';
import { hub } from '../../../hub.ts';
import { showQuestion } from '../../../net/questions.ts';
import { AudioName } from '../../../ui/audio/AudioName.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { leaveScreen } from '../../../ui/forms/screens.ts';
import { showForm } from '../../../ui/forms/showForm.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../../ui/forms/UiFrmBase.ts';
import { repeat } from '../../../ui/kit/elements/repeat.ts';
import { slideIn } from '../../main/edges.ts';
import { showFittedPicture } from '../../widgets/showFittedPicture.ts';
import { schoolLayout } from './layout.ts';
import { LESSONS, lessonNames } from './lessons.ts';
import { LIVE_SIZE, liveNames, livesByButton, openLive } from './lives.ts';
import { openVideo, showVideo, videoItem } from './videos.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    uiGuide: uiGuide;
  }
}

const Tab = { LESSONS: 0, VIDEOS: 1, LIVES: 2 } as const;

/** The teaching hall, with lessons at a table, videos and live streams. */
@window('hall_school://uiGuide', schoolLayout)
export class uiGuide extends formOf(schoolLayout) {
  /**
   * Nodes on which a tap opens the platform's video channel. The platform only allows this during its own touch event,
   * so these taps are handled by `wechatClickManager`.
   */
  private tapTargets: Node[] = [];

  override init(node: Node): void {
    super.init(node);
    this.tabMenu.chosen.on((_, tab) => this.showPage(tab));
    UIEventListener.Get(this.btnBack).Click(
      () => leaveScreen(this, EventName.on_reJoin_hall, false),
      AudioName.btnclose,
    );

    for (const name of lessonNames) {
      UIEventListener.Get(this[`btn_${name}`]).Click(() => startLesson(LESSONS[name].type));
    }
  }

  override reload(): void {
    const tab = this.initialTab;
    // Outside the mini-game platform, neither videos nor streams can be opened.
    this.tabMenu.toggles[Tab.VIDEOS]!.node.active = env.miniGame;
    this.tabMenu.toggles[Tab.LIVES]!.node.active = env.miniGame;
    this.tabMenu.chooseSilently(tab);

    this.showLives();
    this.showPage(tab);
    this.markLessons([]);
    void this.showProgress();

    slideIn([{ group: this.top, fromY: 300 }]);
    this.play_move(this.left, { x: -300, y: 0, z: 0 }, 'linear', 0.2);
  }

  override renew(): void {
    void this.showProgress();
  }

  /**
   * The tab with which the teaching hall opens: on the mini-game platform the videos or, if there are none, the
   * streams; elsewhere the lessons.
   */
  private get initialTab(): number {
    if (!env.miniGame) return Tab.LESSONS;
    return rowsOf(D.eclipsecollege).length ? Tab.VIDEOS : Tab.LIVES;
  }

  override onPlayHideEnd(): void {
    this.removeTaps();
  }

  /** Shows the page of a tab. Taps on videos and streams are only handled while their page is shown. */
  private showPage(tab: number): void {
    this.unscheduleAll();
    this.removeTaps();

    const pages = [this.page1, this.page2, this.page3];
    for (const [index, page] of pages.entries()) page.active = index === tab;
    this.play_move(pages[tab]!, { x: 900, y: 0, z: 0 }, 'quadOut', 0.3);

    if (tab === Tab.VIDEOS) this.showVideos();
    if (tab === Tab.LIVES) this.scheduleOnce(() => this.listenForLives(), 0.2);
  }

  // ---- lessons

  private async showProgress(): Promise<void> {
    const isCurrent = this.trackOpening();
    const progress = await hub.guidemanager.getGuideProgress();
    if (!isCurrent()) return;
    if (progress) this.markLessons(progress.finishType);
    else if (globalData.loginState) hub.UiToast.showToast('获取失败!');
  }

  private markLessons(finished: readonly number[]): void {
    for (const name of lessonNames) {
      const isFinished = finished.includes(LESSONS[name].type);
      this[`${name}_finish`].active = isFinished;
      this[`${name}_reward`].active = !isFinished;
    }
  }

  // ---- videos

  private showVideos(): void {
    const rows = rowsOf(D.eclipsecollege);
    this.up.active = rows.length > 0;
    this.noVideos.active = !rows.length;
    repeat(this.upView, videoItem, rows, showVideo);
    this.listenForVideos();
  }

  private listenForVideos(): void {
    for (const [index, row] of rowsOf(D.eclipsecollege).entries()) {
      const button = this.upView.children[index]!;
      const open = () => openVideo(row, () => this.offerGame());
      this.listenForTap(button, open, this.video_mask.node);
    }
  }

  /** Invites players who have watched a video for a while to try the game. */
  private offerGame(): void {
    if (!this.page2.activeInTree) return;

    // Without this, taps on the question would also open the videos behind it.
    this.removeTaps();
    const resume = () => this.scheduleOnce(() => this.listenForVideos(), 1);

    const message = '是不是跃跃欲试的样子，快去实战一下吧！';
    showQuestion({ message, ok: '前往游戏', cancel: '取消' }, () => this.openLobby(), resume, resume);
  }

  private openLobby(): void {
    this.hide();
    // Games with a lobby of their own have no rooms here.
    const rulesWithRooms = rowsOf(D.gameRule).filter(({ roomid }) => roomid?.length);
    const allRules = rulesWithRooms.map(({ ruleid }) => ruleid);
    showForm('UiGoldMain', { rule_ids: allRules, defult_select: allRules[0], left_active: true });
  }

  // ---- streams

  private showLives(): void {
    const lives = livesByButton(rowsOf(D.collegelive));
    const hasLives = Object.values(lives).some(Boolean);
    this.noLives.active = !hasLives;

    for (const name of liveNames) {
      const button = this[`btn_${name}`];
      const live = lives[name];
      button.active = !!live;
      if (!live) continue;

      this[`txt_${name}`].text = live.live_name;
      void showFittedPicture(this[`img_${name}`], live.liveimg_url, LIVE_SIZE);
    }
  }

  private listenForLives(): void {
    const lives = livesByButton(rowsOf(D.collegelive));
    for (const name of liveNames) {
      const row = lives[name];
      if (row) this.listenForTap(this[`btn_${name}`], () => openLive(row));
    }
  }

  // ---- opening the video channel

  private listenForTap(node: Node, onTap: () => void, clip?: Node): void {
    this.tapTargets.push(node);
    hub.wechatClickManager.addEvent(node, onTap, clip);
  }

  private removeTaps(): void {
    for (const node of this.tapTargets) hub.wechatClickManager.removeEvent(node);
    this.tapTargets = [];
  }
}

/** Starts a lesson at a table. All lessons use the same hand. */
function startLesson(type: guideIDByName): void {
  globalData.store({ guideType: type });
  hub.deskManager.enterLesson();
}
