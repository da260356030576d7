import type { Node } from '../../engine/Node.ts';
import { hub } from '../../hub.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';
import { formOf, UI_ANI_TYPE } from '../../ui/forms/UiFrmBase.ts';
import { dim, group, heading, screen, text } from '../../ui/kit/elements/basic.ts';
import { btn, plateTextStyle } from '../../ui/kit/elements/buttons.ts';
import { skeleton } from '../../ui/kit/elements/figures.ts';
import { panel, tray } from '../../ui/kit/elements/surfaces.ts';
import { INK } from '../../ui/kit/palette.ts';
import { enterRecommendedRoom } from './enterRoom.ts';
import { startSoon } from './startSoon.ts';

const lineStyle = { anchor: [0, 0.5], fontSize: 24, color: INK.second } as const;

const layout = screen({
  background: dim(),
  'root@': group(
    {},
    {
      paper: panel(
        { size: [860, 460], title: '欢迎您来玩牌' },
        {
          floor: tray({ at: [-232, -31], size: [332, 334] }, {}),
          words: group(
            { at: [-20, 0] },
            {
              head: heading('座位给您留好了！', { at: [0, 96], anchor: [0, 0.5], fontSize: 38 }),
              first: text('牌桌按您的金币挑选，', { ...lineStyle, at: [0, 38] }),
              second: text('坐下就能开打，祝您手气旺！', { ...lineStyle, at: [0, 0] }),
            },
          ),
          'btn_enter@': btn(
            '',
            { at: [182, -124], size: [330, 92] },
            { 'startGame@Label': text('', { ...plateTextStyle('gold', 40), at: [0, 4] }) },
          ),
        },
      ),
      cat: skeleton('art://cat-greeting', { at: [-232, -14], scale: 0.74, loop: 'animation' }),
    },
  ),
});

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    UiNewPlayerGift: UiNewPlayerGift;
  }
}

/**
 * Length of the countdown to a new player's first table, in seconds. The text shows one second less, so that the player
 * sees it reach 0.
 */
const COUNTDOWN = 6;
const START_TEXT = '游戏开始';

/** Welcomes a new player and takes them to their first table, either when they tap the button or after a countdown. */
@window('hall_newPlayer://UiNewPlayerGift', layout)
export class UiNewPlayerGift extends formOf(layout) {
  /** True once the request for the player's record has ended. The record is needed to choose the room. */
  private isInit = false;

  override init(node: Node): void {
    super.init(node);
    this.aniType = UI_ANI_TYPE.ani_from_mini;
    UIEventListener.Get(this.btn_enter).Click(() => void this.start_game());
  }

  override reload(): void {
    this.isInit = false;
    this.btn_enter.active = false;
    void this.prepare();
  }

  /** Loads the player's record, and then shows the button and the countdown to the first table. */
  private async prepare(): Promise<void> {
    const isCurrent = this.trackOpening();
    const user = await hub.userManager.getMyHallUserInfo(0);
    if (!isCurrent()) return;

    const isLoaded = !!user.name;
    if (!isLoaded) {
      // The player can still start a game from the hall behind this window.
      this.hide();
      return;
    }

    this.isInit = true;
    this.btn_enter.active = true;

    const showSeconds = (secondsLeft: number) => {
      this.startGame.text = `${START_TEXT} ${secondsLeft - 1}s`;
    };
    startSoon(this, COUNTDOWN, showSeconds, () => void this.start_game());
  }

  private async start_game(): Promise<void> {
    if (!this.isInit) return;

    this.unscheduleAll();
    this.startGame.text = START_TEXT;

    const isCurrent = this.trackOpening();
    await enterRecommendedRoom();
    // If the player lacks coins or no room is open, close the window so that they can continue in the hall.
    if (isCurrent()) this.hide();
  }
}
