import { areFriends } from '../../cards/board/CardBoard.ts';
import { UiPokerDiss } from '../../cards/windows/UiPokerDiss.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { pictureAt } from '../../engine/assets/pictures.ts';
import type { Node } from '../../engine/Node.ts';
import { tween } from '../../engine/tween.ts';
import { Sprite } from '../../engine/widgets/Sprite.ts';
import { roomOf } from '../../table/client/roomOf.ts';
import type { HandResult } from '../../table/handResults.ts';
import { mjTools } from '../../table/mjTools.ts';
import type { Seat } from '../../table/protocol/seats.ts';
import { settlementLayout } from '../../table/screens/settlementLayout.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';
import { image } from '../../ui/kit/elements/basic.ts';
import { make } from '../../ui/kit/layout.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    uiGamemjddzdiss: uiGamemjddzdiss;
  }
}

/** From so many times the stake on a win or a loss is a big one. */
const BIG = 2;

const LAST = 4;

/** The lettering that says how the hand went for the player. */
export function outcomeOf(score: number, unit: number): string {
  const isBig = Math.abs(score) >= BIG * unit;
  if (!score) return 'word-draw';
  return `tiles/call-${isBig ? 'da' : 'xiao'}${score > 0 ? 'sheng' : 'bai'}`;
}

/** How a hand of Dou-Di-Zhu on tiles ended. */
@window('ui_mjddz://uiGamemjddzdiss', settlementLayout)
export class uiGamemjddzdiss extends UiPokerDiss {
  private outcome!: Sprite;

  override init(node: Node): void {
    super.init(node);
    const bar = this.root.child('titleBar')!;
    bar.child('title')!.active = false;
    this.outcome = make(image(null, { size: [252, 120] }), 'outcome', bar).component(Sprite)!;
  }

  override reload(done: () => void, result: HandResult): void {
    // Of two who win or lose the same, who was out first comes first.
    const placeOf = (uid: number) => this.data.table.seats[mjTools.getUidToSiteInGame(uid)]?.place || LAST;
    const players = [...result.players].sort((a, b) => placeOf(a.user_id) - placeOf(b.user_id));
    super.reload(done, { ...result, players });
    const own = result.players.find(({ user_id }) => user_id === globalData.myUid)?.real_score ?? 0;
    this.outcome.picture = pictureAt(`art://${outcomeOf(own, this.data.times * (roomOf()?.stake ?? 1))}`);
    const { node } = this.outcome;
    node.setScale(1.6);
    tween(node).to(0.3, { scale: 1 }, { ease: 'backOut' }).start();
  }

  /** Who has played alone, and on which side the others were. */
  protected override roleOf(site: Seat): string | null {
    const { table } = this.data;
    if (site === table.landlord) return 'art://tiles/op-hou';
    return site === table.own
      ? null
      : `art://tiles/mark-${areFriends(table, table.own, site) ? 'teammate' : 'opponent'}`;
  }
}
