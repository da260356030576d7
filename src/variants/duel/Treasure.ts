import { D } from '../../core/config/D.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { showErrorCode } from '../../core/tools/errorMessages.ts';
import { OneAtATime } from '../../core/tools/OneAtATime.ts';
import type { Node } from '../../engine/Node.ts';
import { Label } from '../../engine/widgets/Label.ts';
import { hub } from '../../hub.ts';
import { agrees } from '../../net/ask.ts';
import type { mjClientBase } from '../../table/client/mjClientBase.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import { formOf } from '../../ui/forms/UiFrmBase.ts';
import { image, text } from '../../ui/kit/elements/basic.ts';
import { btn } from '../../ui/kit/elements/buttons.ts';
import { dialog } from '../../ui/kit/elements/dialog.ts';
import { live } from '../../ui/kit/elements/rows.ts';
import { INK } from '../../ui/kit/palette.ts';
import { type Price, type Run, waysOn } from './run.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    uiGameshennbzdiss: Treasure;
  }
}

export const treasureLayout = dialog(
  { size: [820, 520], title: '神兽宝藏', stays: true },
  {
    'hands@Label': text('', { at: [0, 148], fontSize: 26, color: INK.second }),
    'chest@Sprite': image('art://item-box-closed', { at: [0, 52], size: [150, 150] }),
    'sum@Label': text('', { at: [0, -52], fontSize: 54, weight: 900, color: '#E0701A' }),
    'gain@Label': text('', { at: [0, -98], fontSize: 24, color: INK.second }),
    'buttons@': live(
      { at: [0, -176], layout: { spacingX: 18 } },
      {
        'btnLeave@': btn('返回大厅', { color: 'paper', size: [170, 76] }),
        'btnTake@': btn('领取', { color: 'jade', size: [170, 76], sub: ' ' }),
        'btnMore@': btn('多倍领取', { size: [190, 76], sub: ' ' }),
        'btnAgain@': btn('再来一局', { size: [190, 76], sub: ' ' }),
      },
    ),
  },
);

const costOf = ({ hasAdvert, diamonds }: Price) => (hasAdvert ? '看广告' : diamonds ? `${diamonds}钻石` : '免费');

/** After each hand of a run: play on for more, or take what is in the chest. */
export class Treasure extends formOf(treasureLayout) {
  private readonly ways = new OneAtATime();
  private run!: Run;

  override init(node: Node): void {
    super.init(node);
    const press = (button: Node, act: () => unknown) => {
      UIEventListener.Get(button).Click(() => void this.ways.run(async () => void (await act())));
    };
    press(this.btnAgain, () => this.playOn());
    press(this.btnTake, () => this.take(1));
    press(this.btnMore, () => this.take(this.run.multi_n));
    press(this.btnLeave, () => this.leave());
  }

  private get open() {
    return waysOn(this.run, D.godBeastRoom[this.run.room_id] as any, this.isOpen);
  }

  private isOpen = true;

  override reload(run: Run): void {
    this.run = run;
    this.isOpen = true;
    this.show_ways();
    void this.askWhetherOpen();
  }

  /** By the server's word: the device's clock may hide a treasure that is still there. */
  private async askWhetherOpen(): Promise<void> {
    const rooms = await hub.shenshouService.getShenshouRoomList();
    if (!rooms || !this.node.active) return;
    this.isOpen = !!rooms.data[this.run.room_id]?.active;
    this.show_ways();
  }

  private show_ways(): void {
    const { ju, ju_limit, total_score, cur_score = 0 } = this.run;
    this.hands.text = `第${ju}/${ju_limit}局`;
    this.sum.text = total_score.toLocaleString('en');
    this.gain.text = cur_score ? `本局 +${cur_score.toLocaleString('en')}` : '本局没有收获';
    const { again, take, takeMore } = this.open;
    for (const [button, price] of [
      [this.btnAgain, again],
      [this.btnTake, take],
      [this.btnMore, takeMore],
    ] as const) {
      button.active = !!price;
      if (price) button.child('sub')!.component(Label)!.text = costOf(price);
    }
    this.btnMore.child('text')!.component(Label)!.text = `${this.run.multi_n}倍领取`;
  }

  private playOn(): void {
    this.hide();
    (globalData.gameClient as mjClientBase).startGame();
  }

  private async take(times: number): Promise<void> {
    const question = '领取后本次宝藏之旅结束，确定领取吗？';
    if (this.open.again && !(await agrees({ message: question, ok: '领取', cancel: '再玩一局' }))) return;
    const reply = await hub.shenshouService.getShenshouReward(this.run.room_id, times);
    if (reply?.ret !== 1) {
      if (reply) showErrorCode(reply.err_id);
      return;
    }
    hub.UiToast.showToast(`获得${reply.gold_num.toLocaleString('en')}金币`);
    this.toHall();
  }

  private async leave(): Promise<void> {
    const message = '宝藏已关闭，离开后将失去宝藏，确定离开吗？';
    if (this.open.losesAll && !(await agrees({ message, ok: '离开', cancel: '取消' }))) return;
    this.toHall();
  }

  private toHall(): void {
    this.hide();
    void hub.scenceManager.enter_hall();
  }
}
