/*
 * Shows one row per game with the old dan on the left and the new one on the right of an arrow.
 * The window requests nothing itself: reload receives the games from the caller, fills the list,
 * and has showDanName draw both halves of each row.
 */
import { D } from '../../../core/config/D.ts';
import type { NewSeason } from '../../../core/wire/hall/makeTenPages.ts';
import type { Node } from '../../../engine/Node.ts';
import type { Label } from '../../../engine/widgets/Label.ts';
import type { Sprite } from '../../../engine/widgets/Sprite.ts';
import { danView } from '../../../services/dan/danView.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf, UI_ANI_TYPE } from '../../../ui/forms/UiFrmBase.ts';
import { group, image, text } from '../../../ui/kit/elements/basic.ts';
import { closeBtn } from '../../../ui/kit/elements/buttons.ts';
import { dialog } from '../../../ui/kit/elements/dialog.ts';
import { emptyNote } from '../../../ui/kit/elements/emptyNote.ts';
import { list } from '../../../ui/kit/elements/lists.ts';
import { rowCard } from '../../../ui/kit/elements/surfaces.ts';
import { fieldsOf } from '../../../ui/kit/layout.ts';
import { INK } from '../../../ui/kit/palette.ts';
import { showDanIcon } from './danBadge.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    uiDanInherit: uiDanInherit;
  }
}

/**
 * The old and the new dan use matching pairs of icon and label, so one function can fill either
 * side.
 */
const danRow = rowCard(
  { size: [700, 86] },
  {
    'game@Label': text('', { at: [-320, 0], anchor: [0, 0.5], fontSize: 26, weight: 700 }),
    'oldDanIcon@Sprite': image(null, { at: [-70, 0], size: [66, 66] }),
    'oldDanLabel@Label': text('', { at: [-28, 0], anchor: [0, 0.5], fontSize: 24 }),
    arrow: image('art://glyph-arrow-right', { at: [110, 0], size: [32, 32], color: INK.second }),
    'newDanIcon@Sprite': image(null, { at: [190, 0], size: [66, 66] }),
    'newDanLabel@Label': text('', { at: [232, 0], anchor: [0, 0.5], fontSize: 24, weight: 700 }),
  },
);

const layout = dialog(
  { size: [800, 540], title: '段位继承' },
  {
    'sv@ListView': list({ at: [0, -30], size: [720, 390], item: danRow, gap: 8 }),
    'empty@': group({ hidden: true }, { cat: emptyNote('没有可继承的段位') }),
    'btnClose@': closeBtn(),
  },
);

/** Shows how the player's dan (rank) in each game changes at the beginning of a season. */
@window('hall_dan://uiDanInherit', layout)
export class uiDanInherit extends formOf(layout) {
  override init(node: Node): void {
    super.init(node);
    this.aniType = UI_ANI_TYPE.ani_from_mini;
  }

  /**
   * The list of games may be missing from the data and then counts as empty. The window shows its
   * note about having nothing to inherit in that case.
   */
  override reload({ new_season: games = [] }: Pick<NewSeason, 'new_season'>): void {
    // This is set on each reload in both directions, because the window may have shown games
    // before and none now, or the reverse.
    this.empty.active = !games.length;
    // The key is constant because this list has only one kind of content, unlike lists that switch
    // between games or seasons.
    this.sv.show('games', games, (node, { game_id, old_dan_id, cur_dan_id }) => {
      const { game, oldDanIcon, oldDanLabel, newDanIcon, newDanLabel } = fieldsOf(node, danRow);
      // A game that the config table does not contain gets a blank name, while its dans are still
      // shown.
      game.text = D.gameInfo[game_id]?.name ?? '';
      showDanName(oldDanIcon, oldDanLabel, old_dan_id);
      showDanName(newDanIcon, newDanLabel, cur_dan_id);
    });
  }
}

function showDanName(icon: Sprite, label: Label, danId: number): void {
  const view = danView(danId);
  // Not every id has to yield a view, so this check must come before the config row is read for
  // the icon and the name.
  if (!view) return;
  showDanIcon(icon, view.row.danIcon2);
  label.text = view.row.danName;
}
