import { D } from '../../../core/config/D.ts';
import { globalData } from '../../../core/state/GlobalData.ts';
import type { Node } from '../../../engine/Node.ts';
import { tween } from '../../../engine/tween.ts';
import { entriesOf, type RuleFile } from '../../../hall/school/rules/ruleFile.ts';
import { hub } from '../../../hub.ts';
import type { MessageOf } from '../../../table/protocol/TableMessages.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../../ui/forms/UiFrmBase.ts';
import { group, leftAligned, screen, text, title } from '../../../ui/kit/elements/basic.ts';
import { autoLayout } from '../../../ui/kit/elements/rows.ts';
import { darkPanel } from '../../../ui/kit/elements/surfaces.ts';
import { GOLD, INK } from '../../../ui/kit/palette.ts';
import { showHand } from '../marketRow.ts';
import type { messages as zzqMessages } from '../messages.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    zzqGameTuiJian: zzqGameTuiJian;
  }
}

/** How long the recommended hands are shown, in seconds. */
const DURATION = 3;
const TILE_WIDTH = 50;
/** How much lower a hand is shown if it is the only one. */
const SINGLE_OFFSET = -80;

const multipleText = (y: number) =>
  text('', { at: [440, y], anchor: [1, 0.5], fontSize: 32, weight: 900, color: GOLD[1] });
const descriptionText = (y: number) =>
  text('', { at: [-440, y], ...leftAligned(760, 30), fontSize: 22, color: INK.cream });
const cardRow = (y: number) => autoLayout({ at: [0, y], layout: { spacingX: 2, align: 'middle' } }, {});

const layout = screen({
  'root@': darkPanel(
    { at: [10, 70], size: [940, 380] },
    {
      caption: title('推荐牌型', { at: [0, 158], fontSize: 32 }),
      'first@': group(
        {},
        {
          'cardTypedes1@Label': descriptionText(108),
          'cardType1@Label': multipleText(108),
          'cardLayer1@': cardRow(54),
        },
      ),
      'cardTypedes2@Label': descriptionText(-38),
      'cardType2@Label': multipleText(-38),
      'cardLayer2@': cardRow(-92),
    },
  ),
});

/** Shows up to two winning hands that are close to the player's tiles. */
@window('ui_zzq://zzqGameTuiJian', layout)
export class zzqGameTuiJian extends formOf(layout) {
  override init(node: Node): void {
    super.init(node);
    UIEventListener.Get(this.root).Click(() => this.hide());
  }

  override reload(advice: MessageOf<typeof zzqMessages.RECOMMENDED_HANDS>): void {
    const { handInfos1, aGangInfos1, huName1, huBei1, handInfos2, aGangInfos2, huName2, huBei2 } = advice;
    const firstHand = { handInfos: handInfos1, aGangInfos: aGangInfos1 };
    const secondHand = { handInfos: handInfos2, aGangInfos: aGangInfos2 };
    const hasSecondHand = handInfos2.length > 0;

    this.root.setScale(0.8);
    tween(this.root).to(0.2, { scale: 1 }, { ease: 'backOut' }).start();

    showHand(this.cardLayer1, firstHand, TILE_WIDTH);
    this.cardType1.text = `${huBei1}倍`;
    this.first.y = hasSecondHand ? 0 : SINGLE_OFFSET;

    showHand(this.cardLayer2, secondHand, TILE_WIDTH);
    this.cardLayer2.active = hasSecondHand;
    this.cardType2.text = huBei2 > 0 ? `${huBei2}倍` : '';

    void this.describe(huName1, huName2);

    // Restarts the timer, because the player may ask for recommended hands again while the window is still open.
    this.unscheduleAll();
    this.scheduleOnce(() => this.hide(), DURATION);
  }

  /** Shows the names of the hands, each with its description from the game's rules. */
  private async describe(firstName: string, secondName: string): Promise<void> {
    const hands = [
      { label: this.cardTypedes1, name: firstName },
      { label: this.cardTypedes2, name: secondName },
    ];
    const captionOf = (name: string) => (name ? `【${name}】` : '');
    for (const { label, name } of hands) label.text = captionOf(name);

    // The descriptions are added once the rules have loaded.
    const isCurrent = this.trackOpening();
    const url = D.gameInfo[globalData.gameID]?.rule_url_new;
    const file: RuleFile | null = url ? await hub.remoteAssetsHelper.load_res(url, '.json') : null;
    if (!file || !isCurrent()) return;

    for (const { label, name } of hands) label.text = captionOf(name) + descriptionOf(name, file);
  }
}

/** Returns what the rules say about a hand. Its name may consist of several patterns, as in "七对 混一色". */
function descriptionOf(name: string, { demo }: RuleFile): string {
  const patterns: readonly (string | undefined)[] = name.split(' ');
  const entries = entriesOf(demo).filter(({ title }) => patterns.includes(title));
  return entries.map(({ des }) => des ?? '').join('');
}
