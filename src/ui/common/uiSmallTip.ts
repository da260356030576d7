import { globalData } from '../../core/state/GlobalData.ts';
import { registerAssets } from '../../engine/assets/assets.ts';
import { Component } from '../../engine/Component.ts';
import { screenRectOf } from '../../engine/dom/screenRectOf.ts';
import { env } from '../../engine/env.ts';
import { log } from '../../engine/log.ts';
import type { Node } from '../../engine/Node.ts';
import { registerClass } from '../../engine/registry.ts';
import { Label } from '../../engine/widgets/Label.ts';
import { transformOf } from '../../engine/widgets/UITransform.ts';
import { hub } from '../../hub.ts';
import type { TipRow } from '../../services/activity/StrengHelper.ts';
import { UIEventListener } from '../click/UIEventListener.ts';
import { group, surface, text, withComponent } from '../kit/elements/basic.ts';
import { INK } from '../kit/palette.ts';
import { nightPanel } from '../kit/skins/parts.ts';

declare module '../kit/layout.ts' {
  interface Kinds {
    uiSmallTip: uiSmallTip;
  }
}

declare module '../../services/activity/StrengHelper.ts' {
  interface TipRow {
    des?: string;
    /** How long the tip stays, in seconds. */
    stay_time?: number;
    /** How long until the tip appears, in seconds. */
    parameterA?: number;
  }
}

/** Id of the tip that reminds players at the table to replace their default name. */
const PROFILE_TIP_ID = 2;
const CHARACTER_SIZE = 22;
const PADDING = 40;

/** A hint in a bubble, which a feature attaches to one of its nodes. It disappears automatically. */
@registerClass('uiSmallTip')
export class uiSmallTip extends Component {
  /** The bubble with a vertical text; `bgtype2` is the one with a horizontal text. */
  bgtype1: Node | null = null;
  bgtype2: Node | null = null;
  btnShow: Node | null = null;
  tipData: TipRow | null = null;

  /** Shows the hint after the delay in its row of the configuration table. */
  init(row: TipRow): void {
    this.tipData = row;
    this.scheduleOnce(() => this.show(row), row.parameterA || 0.1);
  }

  /** Opens the activity center, where the player finds what the hint is about. */
  doOper(): void {
    hub.activityManager.showActivityCenter();
    this.closeTip();
  }

  closeTip(): void {
    const isAskingForProfile = this.tipData?.id === PROFILE_TIP_ID && env.miniGame;
    if (isAskingForProfile) hub.miniGame.hideUserInfoBtn_wechat();
    this.node.destroy();
  }

  /** Shows the hint in one of the two bubbles, and closes it after `stay_time` seconds. */
  private show({ id, des = '', stay_time = 0 }: TipRow): void {
    const { bgtype1: verticalBubble, bgtype2: horizontalBubble } = this;
    // The tip about the player's name is horizontal, and all others are vertical.
    const isProfileTip = id === PROFILE_TIP_ID;
    const bubbleLength = CHARACTER_SIZE * des.length + PADDING;

    if (verticalBubble) {
      verticalBubble.active = !isProfileTip;
      verticalBubble.setPosition(70, 100);
      transformOf(verticalBubble).height = bubbleLength;
      setLabelText(verticalBubble, 'con/des', des);
      UIEventListener.Get(verticalBubble).Click(() => this.doOper());
    }

    if (horizontalBubble) {
      horizontalBubble.active = isProfileTip;
      // At a chess table, the tip appears next to the board, so that it doesn't cover any pieces.
      const [x] = globalData.getMjconfig()?.table?.asideAt ?? [-360];
      horizontalBubble.setPosition(x, -130);
      transformOf(horizontalBubble).width = bubbleLength;
      setLabelText(horizontalBubble, 'des', des);
    }

    this.scheduleOnce(() => this.closeTip(), stay_time);
    if (isProfileTip && env.miniGame) this.scheduleOnce(() => this.askForProfile(), 0.2);
  }

  /**
   * Places a button of the mini-game platform over this tip. When the player taps it, the platform gives the game their
   * name and picture.
   */
  private askForProfile(): void {
    if (!this.btnShow) return;

    const area = screenRectOf(this.btnShow);
    hub.miniGame.initUserInfoBtn_wechat((info) => {
      log.info('updateWxInfo!');
      void hub.userManager.updateWxInfo(info);
      if (this.isValid) this.closeTip();
    }, area);
    hub.miniGame.showUserinfoBtn_wechat();
  }
}

function setLabelText(bubble: Node, path: string, caption: string): void {
  const label = bubble.find(path)?.component(Label);
  if (label) label.text = caption;
}

/** Fully opaque, so that the texts below the tip don't shine through. */
const opaque = nightPanel(16, 1);

/** `bgtype1` is vertical, with one character in each line, and `bgtype2` is horizontal. */
const layout = withComponent(
  group(
    { name: 'uismalltip', size: [10, 10] },
    {
      bgtype1: surface(
        opaque,
        { size: [52, 150], hidden: true },
        {
          con: group(
            {},
            { des: text('', { size: [24, 10], fit: 'wrap', fontSize: 22, lineHeight: 1, color: INK.cream }) },
          ),
        },
      ),
      bgtype2: surface(
        opaque,
        { size: [150, 52], hidden: true },
        { des: text('', { fontSize: 22, color: INK.cream }), btnShow: group({ size: [200, 60] }, {}) },
      ),
    },
  ),
  'uiSmallTip',
  uiSmallTip,
  (node) => ({
    bgtype1: node.child('bgtype1'),
    bgtype2: node.child('bgtype2'),
    btnShow: node.find('bgtype2/btnShow'),
  }),
);

registerAssets('prefab', { 'ui_common://prefab/uismalltip': layout });
