import { listen_method } from '../../core/events/EventHelper.ts';
import { EventName } from '../../core/events/EventName.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { dovTools } from '../../core/tools/DovTools.ts';
import { pictureAt } from '../../engine/assets/pictures.ts';
import type { Node } from '../../engine/Node.ts';
import { listenTouch } from '../../engine/touch/listenTouch.ts';
import { hub } from '../../hub.ts';
import { me } from '../../services/player/me.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../ui/forms/UiFrmBase.ts';
import { image, screen, text } from '../../ui/kit/elements/basic.ts';
import { night } from '../../ui/kit/elements/surfaces.ts';
import { GOLD, INK } from '../../ui/kit/palette.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    uihalllive: uihalllive;
  }
}

const layout = screen({
  'bg_root@': night(
    { at: [0, 290], size: [300, 92] },
    {
      'zbma@Label': text('', { at: [0, 24], fontSize: 30, weight: 900, color: GOLD[1] }),
      'zbName@Label': text('', {
        at: [-60, -20],
        size: [150, 28],
        fontSize: 20,
        color: INK.cream,
        fit: 'shrink',
      }),
      'gold@Sprite': image('art://item-coin', { at: [36, -20], size: [26, 26] }),
      'score@Label': text('', { at: [56, -20], anchor: [0, 0.5], fontSize: 20, weight: 700, color: INK.cream }),
    },
  ),
});

/** A streamer's code for his viewers; he can move it out of the way. */
@window('ui_game_base://uihalllive', layout)
export class uihalllive extends formOf(layout) {
  override init(node: Node): void {
    super.init(node);
    listenTouch(this.bg_root, {
      move: ({ delta }) => {
        this.bg_root.x += delta.x;
        this.bg_root.y += delta.y;
      },
    });
  }

  override reload(): void {
    const score = globalData.isSuibeiRule()
      ? hub.userBagManager.getValidItemCountById(globalData.secondGoldID)
      : me().gold_bean;
    this.showCode(globalData.matchID > 0 ? 0 : score);
  }

  @listen_method(EventName.ExchangeData_Update)
  onUpdate([record, score]: unknown[] = []): void {
    if (!record) this.hide();
    else if (this.node.active) this.showCode(score as number | undefined);
  }

  private showCode(score?: number): void {
    const record = globalData.currExchangeData;
    if (!record) return;
    this.zbma.text = record.exchange_code;
    this.zbName.text = me().name;
    this.gold.node.active = globalData.matchID <= 0;
    this.gold.picture = pictureAt(globalData.isSuibeiRule() ? 'art://item-crystal' : 'art://item-coin');
    if (score === undefined) return;
    const amount = Math.abs(score);
    this.score.text =
      globalData.matchID > 0
        ? `${amount}`
        : globalData.isSuibeiRule()
          ? dovTools.format(amount, 2, 2)
          : dovTools.format(amount);
  }
}
