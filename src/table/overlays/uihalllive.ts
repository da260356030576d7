import { listen_method } from '../../core/events/EventHelper.ts';
import { EventName } from '../../core/events/EventName.ts';
import type { Events } from '../../core/events/Events.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { pictureAt } from '../../engine/assets/pictures.ts';
import { clamp } from '../../engine/math.ts';
import type { Node } from '../../engine/Node.ts';
import { listenTouch } from '../../engine/touch/listenTouch.ts';
import { transformOf } from '../../engine/widgets/UITransform.ts';
import { Widget } from '../../engine/widgets/Widget.ts';
import { countOf, me } from '../../services/player/me.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../ui/forms/UiFrmBase.ts';
import { image, screen, text } from '../../ui/kit/elements/basic.ts';
import { nick } from '../../ui/kit/elements/nick.ts';
import { autoLayout } from '../../ui/kit/elements/rows.ts';
import { darkPanel } from '../../ui/kit/elements/surfaces.ts';
import { GOLD, INK } from '../../ui/kit/palette.ts';
import { formatAmount, tableCurrency } from '../coins/amounts.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    uihalllive: uihalllive;
  }
}

/** The streamer's card is placed next to the wild tiles, where it covers neither players nor tiles. */
const layout = screen({
  'bg_root@': darkPanel(
    { at: [0, 230], size: [132, 90], edge: { left: 130 }, radius: 16 },
    {
      'zbma@Label': text('', {
        at: [0, 26],
        size: [116, 30],
        fontSize: 24,
        weight: 900,
        color: GOLD[1],
        fit: 'shrink',
      }),
      'zbName@Label': nick(116, { fontSize: 18, color: INK.cream }),
      money: autoLayout(
        { at: [0, -26], layout: { spacingX: 4 } },
        {
          'gold@Sprite': image('art://item-coin', { size: [24, 24] }),
          'score@Label': text('', { fontSize: 18, weight: 700, color: INK.cream }),
        },
      ),
    },
  ),
});

const isTournament = () => globalData.matchID > 0;

/** Returns the streamer's balance in the room's currency or, in tournaments, their points, which are 0 at first. */
function currentScore(): number {
  if (isTournament()) return globalData.getPlayerByUID(globalData.myUid)?.score ?? 0;
  return countOf(tableCurrency().item);
}

const formatScore = (amount: number): string => (isTournament() ? `${amount}` : formatAmount(amount));

/** Card that shows a streamer's code to their viewers. The streamer can drag it out of the way. */
@window('ui_game_base://uihalllive', layout)
export class uihalllive extends formOf(layout) {
  override init(node: Node): void {
    super.init(node);
    listenTouch(this.bg_root, {
      move: ({ delta }) => {
        // Turns off automatic alignment, so that the card stays where the player drags it.
        this.bg_root.component(Widget)!.enabled = false;
        this.moveTo(this.bg_root.x + delta.x, this.bg_root.y + delta.y);
      },
    });
  }

  override onResize(): void {
    if (this.bg_root) this.moveTo(this.bg_root.x, this.bg_root.y);
  }

  /** Moves the card with the streamer's code, but keeps all of it on the screen. */
  private moveTo(x: number, y: number): void {
    const [screen, card] = [transformOf(this.node), transformOf(this.bg_root)];
    const maxX = (screen.width - card.width) / 2;
    const maxY = (screen.height - card.height) / 2;
    this.bg_root.setPosition(clamp(x, -maxX, maxX), clamp(y, -maxY, maxY));
  }

  override reload(): void {
    this.showCode(currentScore());
  }

  @listen_method(EventName.ExchangeData_Update)
  onUpdate([record, score]: Events['ExchangeData_Update'][0]): void {
    if (!record) this.hide();
    else if (this.node.active) this.showCode(score);
  }

  /** Shows the streamer's code and name. If no score is given, the last one stays visible. */
  private showCode(score?: number): void {
    const record = globalData.currExchangeData;
    if (!record) return;

    this.zbma.text = record.exchange_code;
    this.zbName.text = me().name;
    this.gold.node.active = !isTournament();
    this.gold.picture = pictureAt(tableCurrency().icon);
    if (score !== undefined) this.score.text = formatScore(Math.abs(score));
  }
}
