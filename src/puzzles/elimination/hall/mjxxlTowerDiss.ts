import { globalData } from '../../../core/state/GlobalData.ts';
import { randomInt } from '../../../core/tools/random.ts';
import type { HallReply } from '../../../core/wire/hallMessages.ts';
import type { Node } from '../../../engine/Node.ts';
import { escapeRich } from '../../../engine/text/richText.ts';
import { stopTweens, tween } from '../../../engine/tween.ts';
import { Label } from '../../../engine/widgets/Label.ts';
import { Sprite } from '../../../engine/widgets/Sprite.ts';
import { hub } from '../../../hub.ts';
import { namesOf, showPlayer } from '../../../services/player/showPlayer.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../../ui/forms/UiFrmBase.ts';
import { group, image, rich, text } from '../../../ui/kit/elements/basic.ts';
import { btn, closeBtn } from '../../../ui/kit/elements/buttons.ts';
import { dialog } from '../../../ui/kit/elements/dialog.ts';
import { repeat } from '../../../ui/kit/elements/repeat.ts';
import { live } from '../../../ui/kit/elements/rows.ts';
import { INK } from '../../../ui/kit/palette.ts';
import { outcome, showOutcome } from '../../maketen/hall/resultLayout.ts';
import { stamina } from '../../shared/stamina.ts';
import { theDesk } from '../board/gameDesk_mjxxl.ts';
import { floorRow, getLevelConfig, mjxxl_model, rewardsOf } from '../levels.ts';
import { mjxxlStrengthManager } from '../mjxxlStrengthManager.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    mjxxlTowerDiss: mjxxlTowerDiss;
  }
}

const { CLIMB } = mjxxl_model;
const SHOWN = 5;
const AT_ONCE = 10;

const head = image('art://face-01', { size: [62, 62] });

const layout = dialog(
  { size: [680, 500], stays: true },
  {
    outcome: outcome(202),
    'floors@Label': text('', { at: [0, 78], fontSize: 32, weight: 900, color: INK.warning }),
    'win_desc@RichText': rich('', { at: [0, 38], fontSize: 22, color: INK.second }),
    'users@': group({ at: [0, -66] }, {}),
    buttons: live(
      { at: [0, -178], layout: { spacingX: 28 } },
      {
        'btn_back@': btn('返回', { size: [190, 72], color: 'jade' }),
        'btn_goon@': btn('', { size: [240, 72], font: 'text' }),
      },
    ),
    'btnClose@': closeBtn(),
  },
);

/** How a floor of the tower ended. A passed one is told to the server until it has heard. */
@window('ui_mjxxl://mjxxlTowerDiss', layout)
export class mjxxlTowerDiss extends formOf(layout) {
  override init(node: Node): void {
    super.init(node);
    UIEventListener.Get(this.btn_goon).Click(() => mjxxlStrengthManager.enter(CLIMB, this));
    for (const button of [this.btn_back, this.btnClose])
      UIEventListener.Get(button, true, true).Click(() => mjxxlStrengthManager.back_game_hall());
  }

  override reload(isPassed: boolean): void {
    const floor = theDesk().data!.curr_climbing_level;
    stamina.refresh();
    showOutcome(this, isPassed);
    this.floors.text = isPassed ? `第${floor}层 → 第${floor + 1}层` : `第${floor}层 未通过`;
    this.win_desc.text = '';
    this.btn_goon.active = !isPassed;
    const own = this.showUsers([globalData.myUid]);
    if (isPassed) {
      void this.climb(floor);
      return;
    }
    this.offer('再次挑战');
    const shake = tween(own).delay(0.5).by(0.1, { y: 60 }, { ease: 'sineOut' }).by(0.1, { y: -60 }, { ease: 'sineIn' });
    for (const y of [15, -15, -15, 15, 15, -15]) shake.by(0.05, { y });
    shake.start();
  }

  /** The floor that comes next and its price, as the hall counts. */
  private offer(words: string): void {
    const cost = getLevelConfig(CLIMB, mjxxlStrengthManager.curr_climbing_level)?.costNum ?? 0;
    this.btn_goon.child('text')!.component(Label)!.text = cost ? `${words} -${cost}` : words;
    this.btn_goon.active = true;
  }

  /** Heads side by side; gives the player's own. */
  private showUsers(uids: readonly number[]): Node {
    repeat(this.users, head, uids, (node, uid, at) => {
      stopTweens(node);
      node.setPosition((at - (uids.length - 1) / 2) * 78, 0).setScale(1);
      void showPlayer(uid, { head: node.component(Sprite)! });
    });
    return this.users.children[uids.indexOf(globalData.myUid)]!;
  }

  private async climb(floor: number): Promise<void> {
    const still = this.opening();
    const reply = await mjxxlStrengthManager.req_climbingTower_appear(floor);
    if (!reply || !still()) return;
    const others = reply.transcend_user_cnt > 0 ? reply.transcend_user.slice(0, SHOWN) : [];
    const own = this.showUsers(others.toSpliced(randomInt(0, others.length || 1), 0, globalData.myUid));
    if (others.length) void this.tellPassed(reply);
    await tween(own).delay(1).to(0.6, { y: 34, scale: 1.25 }, { ease: 'bounceOut' }).delay(0.4).ended();
    if (!still()) return;
    this.offer('下一层');
    const { rewardItem, rewardNum } = floorRow(floor) ?? {};
    const props = rewardsOf(rewardItem ?? [], rewardNum ?? []);
    for (let at = 0; at < props.length; at += AT_ONCE)
      hub.UiPropRewards.showProp({ props: props.slice(at, at + AT_ONCE) });
  }

  private async tellPassed({ transcend_user: users, transcend_user_cnt: count }: HallReply<155022>): Promise<void> {
    const still = this.opening();
    const [name = ''] = await namesOf(users.slice(0, 1));
    const marked = (words: string | number) => `<color=#C2352A>${words}</c>`;
    if (still())
      this.win_desc.text = `已超越${marked(escapeRich(name))}等${marked(count > 999 ? '999+' : count)}名玩家`;
  }
}
