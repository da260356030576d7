import { globalData } from '../../../../core/state/GlobalData.ts';
import { serverTime } from '../../../../core/tools/serverTime.ts';
import { pictureAt } from '../../../../engine/assets/pictures.ts';
import type { Node } from '../../../../engine/Node.ts';
import { escapeRich } from '../../../../engine/text/richText.ts';
import { BlockInput } from '../../../../engine/widgets/BlockInput.ts';
import { RichText } from '../../../../engine/widgets/RichText.ts';
import { transformOf } from '../../../../engine/widgets/UITransform.ts';
import { Widget } from '../../../../engine/widgets/Widget.ts';
import { afterPlayer, namesOf } from '../../../../services/player/showPlayer.ts';
import { Hunt, type HuntOutcome } from '../../../../table/coins/hunt.ts';
import { window } from '../../../../ui/forms/UI_CONFIG.ts';
import { formOf, UI_ANI_TYPE } from '../../../../ui/forms/UiFrmBase.ts';
import { image, rich, screen, text, title } from '../../../../ui/kit/elements/basic.ts';
import { closeBtn } from '../../../../ui/kit/elements/buttons.ts';
import { countDownTo } from '../../../../ui/kit/elements/countDownTo.ts';
import { repeat } from '../../../../ui/kit/elements/repeat.ts';
import { autoLayout } from '../../../../ui/kit/elements/rows.ts';
import { darkPanel } from '../../../../ui/kit/elements/surfaces.ts';
import { INK } from '../../../../ui/kit/palette.ts';

const WIDE = 560;
/** Width of the dialog if it is placed next to a chessboard. */
const NARROW = 310;

interface Arrangement {
  /** Vertical position of the dialog on the screen. */
  y: number;
  height: number;
  titleY: number;
  linesY: number;
  timeAt: readonly [x: number, y: number];
}

const RESULT_ARRANGEMENT: Arrangement = { y: 0, height: 330, titleY: 111, linesY: 4, timeAt: [0, -128] };
/**
 * The warning opens at the beginning of a hand. It fits between the sign that announces the hand and the dice, so that
 * it covers neither.
 */
const WARNING_ARRANGEMENT: Arrangement = { y: -38, height: 92, titleY: 20, linesY: -22, timeAt: [168, 20] };

const layout = screen({
  'root@': darkPanel(
    { size: [WIDE, RESULT_ARRANGEMENT.height], radius: 24 },
    {
      'ribbon@Sprite': image('art://ribbon-red', { at: [0, 106], size: [500, 72] }),
      'title@Label': title('', { fontSize: 38 }),
      'txt_root@Layout': autoLayout({ layout: { kind: 'column', spacingY: 6 } }, {}),
      'txt_time@Label': text('', { fontSize: 20, color: INK.cream }),
      'btn_close@': closeBtn(),
    },
  ),
});

const lineLayout = rich('', { size: [0, 30], fit: 'wrap', fontSize: 24, color: INK.cream });

interface HuntMessage {
  title: string;
  /** Color of the ribbon behind the title. */
  ribbon: 'red' | 'blue' | 'jade';
  /** Status shown for each hunter. If absent, a single message is shown instead. */
  state?: string;
}

const HUNT_MESSAGES: Record<number, HuntMessage | undefined> = {
  [Hunt.BEGUN]: { title: '狙击预警', ribbon: 'red' },
  [Hunt.HELD_OUT]: { title: '击退狙击', ribbon: 'jade', state: '狙击失败' },
  [Hunt.BEATEN]: { title: '狙击者得手', ribbon: 'blue', state: '狙击成功' },
  [Hunt.WON]: { title: '狙击成功', ribbon: 'red', state: '狙击成功' },
  [Hunt.LOST]: { title: '狙击失败', ribbon: 'blue', state: '狙击失败' },
};

const WARNING = '有玩家正在狙击您，打起精神来！';
/** Maximum number of hunters shown by name. */
const MAX_NAMES = 3;
const CLOSE_SECONDS = 3;

declare module '../../../../ui/forms/Forms.ts' {
  interface Forms {
    SnipePopDialog: SnipePopDialog;
  }
}

/**
 * Announces at the table that a hunt on a streamer (an attempt to beat them) has begun, or how it ended. Closes
 * automatically.
 */
@window('hall_anchors://SnipePopDialog', layout)
export class SnipePopDialog extends formOf(layout) {
  /** Called once, after the dialog has closed. */
  private onClosed: (() => void) | null = null;

  override init(node: Node): void {
    super.init(node);
    // The dialog may open over something that the player is about to tap, so it doesn't let taps through.
    this.root.addComponent(BlockInput);
    this.aniType = UI_ANI_TYPE.ani_from_mini;
  }

  override reload({ type, uidArr }: HuntOutcome, onClosed: (() => void) | null = null): void {
    const { title, ribbon, state: hunterStatus } = HUNT_MESSAGES[type]!;
    this.onClosed = onClosed;
    this.updateLayout(type === Hunt.BEGUN);
    this.title.text = title;
    this.ribbon.picture = pictureAt(`art://ribbon-${ribbon}`);

    // At the end of a hunt, list the hunters. At its beginning, only warn the streamer.
    if (hunterStatus) {
      // Remove the lines of the previous message, because the hunters' names may take a moment to load.
      this.showLines([]);
      void this.showHunters(uidArr.slice(0, MAX_NAMES), hunterStatus);
    } else {
      this.showLines([WARNING]);
    }

    const closeTime = serverTime.now() / 1000 + CLOSE_SECONDS;
    const write = (secondsLeft: number) => `自动关闭 ${secondsLeft} s`;
    countDownTo(this, this.txt_time, closeTime, { write, done: () => this.hide() });
  }

  /** Places the dialog in the middle of the screen or, at a chess table, next to the board. */
  private updateLayout(isWarning: boolean): void {
    // Only chess tables define this position.
    const positionNextToBoard = globalData.getMjconfig()?.table?.asideAt;
    // The low arrangement is too wide for the space next to a chessboard, where the dialog covers nothing anyway.
    const isLow = isWarning && !positionNextToBoard;
    const { y: centerY, height, titleY, linesY, timeAt } = isLow ? WARNING_ARRANGEMENT : RESULT_ARRANGEMENT;
    const [x, y] = positionNextToBoard ?? [0, centerY];
    const width = positionNextToBoard ? NARROW : WIDE;

    this.root.setPosition(x, y);
    Object.assign(transformOf(this.root), { width, height });
    transformOf(this.ribbon.node).width = width - 60;
    this.ribbon.node.active = !isLow;
    this.title.node.y = titleY;
    this.txt_root.node.y = linesY;
    this.txt_time.node.setPosition(...timeAt);
    // The button sits in the corner, which has moved with the size.
    this.btn_close.ensureComponent(Widget).align();
  }

  override onPlayHideEnd(): void {
    const { onClosed } = this;
    this.onClosed = null;
    onClosed?.();
  }

  /** Shows a line with name and status for each hunter. */
  private async showHunters(uids: number[], state: string): Promise<void> {
    const isCurrent = this.trackOpening();
    const names = await namesOf(uids);
    if (!isCurrent()) return;
    this.showLines(names.map((name) => `玩家 <color=${INK.sum}>${escapeRich(afterPlayer(name))}</color>  ${state}`));
  }

  private showLines(lines: string[]): void {
    repeat(this.txt_root.node, lineLayout, lines, (node, message) => {
      transformOf(node).width = transformOf(this.root).width - 40;
      node.component(RichText)!.text = message;
    });
  }
}
