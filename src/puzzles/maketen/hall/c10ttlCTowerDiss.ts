import { globalData } from '../../../core/state/GlobalData.ts';
import type { HallReply } from '../../../core/wire/hallMessages.ts';
import type { Node } from '../../../engine/Node.ts';
import { escapeRich } from '../../../engine/text/richText.ts';
import { hub } from '../../../hub.ts';
import { namesOf, showPlayer } from '../../../services/player/showPlayer.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../../ui/forms/UiFrmBase.ts';
import { image, rich, text } from '../../../ui/kit/elements/basic.ts';
import { btn, closeBtn } from '../../../ui/kit/elements/buttons.ts';
import { dialog } from '../../../ui/kit/elements/dialog.ts';
import { repeat } from '../../../ui/kit/elements/repeat.ts';
import { live } from '../../../ui/kit/elements/rows.ts';
import { INK } from '../../../ui/kit/palette.ts';
import type { c10ttlGameDesk } from '../board/c10ttlGameDesk.ts';
import { EndedBy, reportEnd } from '../board/deskControls.ts';
import { floorOf, levelOf } from '../levels.ts';
import { askToLeave, outcome, showOutcome } from './resultLayout.ts';
import { enterFloor, rewardsOf } from './towerFloor.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    c10ttlCTowerDiss: c10ttlCTowerDiss;
  }
}

const head = image('art://face-01', { size: [60, 60] });

const layout = dialog(
  { size: [680, 460], stays: true },
  {
    outcome: outcome(180),
    'floors@Label': text('', { at: [0, 50], fontSize: 30, weight: 900, color: INK.warning }),
    'passed@RichText': rich('', { at: [0, 4], fontSize: 22, color: INK.second }),
    'heads@': live({ at: [0, -50], layout: { spacingX: 14 } }, {}),
    buttons: live(
      { at: [0, -156], layout: { spacingX: 28 } },
      {
        'btn_back@': btn('返回', { size: [190, 72], color: 'jade' }),
        'btn_goon@': btn('', { size: [260, 72], font: 'text' }),
      },
    ),
    'btnClose@': closeBtn(),
  },
);

/** How a floor ended. A passed one is told to the server until it has heard. */
@window('ui_c10ttl://c10ttlCTowerDiss', layout)
export class c10ttlCTowerDiss extends formOf(layout) {
  /** The floor that comes next. */
  private next = 0;

  override init(node: Node): void {
    super.init(node);
    UIEventListener.Get(this.btn_goon).Click(() => enterFloor(this.next, this));
    for (const button of [this.btn_back, this.btnClose])
      UIEventListener.Get(button, false, true).Click(() => askToLeave(this, this.board));
  }

  private get board(): c10ttlGameDesk {
    return globalData.c10_GameDesk;
  }

  override reload(isPassed: boolean): void {
    const floor = this.board.game_Data.real_ClimbingTower_level;
    showOutcome(this, isPassed);
    reportEnd(this.board, isPassed ? EndedBy.win : EndedBy.loss);
    this.passed.text = '';
    this.btn_goon.active = !isPassed;
    this.floors.text = isPassed ? `第${floor}层 → 第${floor + 1}层` : `第${floor}层 未通过`;
    repeat(this.heads, head, [globalData.myUid], this.showHead);
    this.offer(floor, '再次挑战');
    if (isPassed) void this.climb(floor);
  }

  private readonly showHead = (node: Node, uid: number) =>
    void showPlayer(uid, { head: node.component('Sprite') as never });

  private offer(floor: number, words: string): void {
    this.next = floor;
    const cost = levelOf(floorOf(floor)?.levelId ?? 0)?.costNum ?? 0;
    this.btn_goon
      .child('text')!
      .component('Label')!
      .assign({ text: cost ? `${words} -${cost}` : words });
  }

  private async climb(floor: number): Promise<void> {
    const still = this.opening();
    const reply = await hub.GC10ttlService.req_climbingTower_appear(floor);
    if (!reply || !still()) return;
    const row = floorOf(floor);
    if (row) hub.UiPropRewards.showProp({ props: rewardsOf(row) });
    this.btn_goon.active = true;
    this.offer(reply.current_layers, '下一层');
    void this.showPassed(reply);
  }

  private async showPassed({ transcend_user: users, transcend_user_cnt: count }: HallReply<155022>): Promise<void> {
    if (!count || !users.length) return;
    const still = this.opening();
    repeat(this.heads, head, [...users.slice(0, 5), globalData.myUid], this.showHead);
    const [name = ''] = await namesOf(users.slice(0, 1));
    const number = count > 999 ? '999+' : count;
    if (still()) this.passed.text = `已超越<color=#C2352A>${escapeRich(name)}</c>等<color=#C2352A>${number}</c>名玩家`;
  }
}
