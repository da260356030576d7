/*
 * Builds a two-column list of checkboxes, one for each friends game that has a rule panel, and
 * keeps them in a map by game id. Each reload sets the boxes from chosenGames(), so ticks that
 * were never confirmed are dropped. Confirming writes the ticked ids as JSON to
 * settingHelper.bfGameList, which is where chosenGames() reads them back.
 */
import { settingHelper } from '../../../core/records/SettingHelper.ts';
import type { Node } from '../../../engine/Node.ts';
import { Toggle } from '../../../engine/widgets/Toggle.ts';
import { transformOf } from '../../../engine/widgets/UITransform.ts';
import { hub } from '../../../hub.ts';
import { friendsGames, gameNameOf } from '../../../services/friends/games.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf, UI_ANI_TYPE } from '../../../ui/forms/UiFrmBase.ts';
import { btn, closeBtn } from '../../../ui/kit/elements/buttons.ts';
import { dialog } from '../../../ui/kit/elements/dialog.ts';
import { labelledCheck } from '../../../ui/kit/elements/labelledCheck.ts';
import { scroll } from '../../../ui/kit/elements/scroll.ts';
import { buildNode } from '../../../ui/kit/layout.ts';
import { chosenGames } from './gameChoice.ts';
import { RULE_PANELS } from './panels.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    UiBfAddGame: UiBfAddGame;
  }
}

const VIEW_SIZE = [620, 300] as const;
/** Position of the first game's checkbox, measured from the middle of the list's upper edge. */
const FIRST_CHECK = { x: -250, y: -34 };
const COLUMN_WIDTH = 300;
const ROW_HEIGHT = 66;

const layout = dialog(
  { size: [720, 520], title: '选择游戏' },
  {
    'toggleArr@ScrollView': scroll({ at: [0, 20], size: VIEW_SIZE }, {}),
    'btn_ok@': btn('确定', { at: [0, -192], size: [240, 70] }),
    'closeBtn@': closeBtn(),
  },
);

/** Lets the player choose the games for which they want to create rooms. */
@window('ui_bf://UiBfAddGame', layout)
export class UiBfAddGame extends formOf(layout) {
  private readonly toggles = new Map<number, Toggle>();

  override init(node: Node): void {
    super.init(node);
    this.aniType = UI_ANI_TYPE.ani_from_mini;
    UIEventListener.Get(this.btn_ok).Click(() => this.choose());

    // This has to stay the same filter as in chosenGames(), so that the ids it returns have a
    // checkbox here.
    const games = friendsGames().filter((game) => RULE_PANELS[game]);
    const content = this.toggleArr.content!;
    for (const [index, game] of games.entries()) {
      // Games fill the rows from left to right. Index 3 gives column 1 and row 1, so x is -250 +
      // 300 = 50 and y is -34 - 66 = -100.
      const column = index % 2;
      const row = Math.floor(index / 2);
      const x = FIRST_CHECK.x + column * COLUMN_WIDTH;
      const y = FIRST_CHECK.y - row * ROW_HEIGHT;
      const check = buildNode(labelledCheck(gameNameOf(game), { at: [x, y] }), `${game}`, content);
      this.toggles.set(game, check.ensureComponent(Toggle));
    }

    const rowCount = Math.ceil(games.length / 2);
    // The content is at least as high as the view. Seven games need 4 rows or 264, so 300 is used;
    // nine games need 5 rows, which gives 330.
    transformOf(content).height = Math.max(VIEW_SIZE[1], rowCount * ROW_HEIGHT);
  }

  override reload(): void {
    const chosenIds = chosenGames();
    for (const [game, toggle] of this.toggles) toggle.setSilently(chosenIds.includes(game));
  }

  private choose(): void {
    const chosenIds: number[] = [];
    // A map iterates in insertion order, so the ids are saved in the order of the list. UiBfCreate
    // selects the first of them when it opens.
    for (const [game, toggle] of this.toggles) if (toggle.isChecked) chosenIds.push(game);

    // With an empty list saved, chosenGames() would fall back to its default games, and the player
    // would get games they had just unticked.
    if (!chosenIds.length) {
      hub.UiToast.showToast('最少要保留一个游戏哟');
      return;
    }

    this.hide();
    settingHelper.bfGameList = JSON.stringify(chosenIds);
  }
}
