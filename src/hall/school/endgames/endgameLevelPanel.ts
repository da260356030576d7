import { listen_method } from '../../../core/events/EventHelper.ts';
import { withWaitingOverlay } from '../../../core/tools/withWaitingOverlay.ts';
import type { Node } from '../../../engine/Node.ts';
import { hub } from '../../../hub.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { openForm, showForm } from '../../../ui/forms/showForm.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../../ui/forms/UiFrmBase.ts';
import { group, image, screen, setText, text } from '../../../ui/kit/elements/basic.ts';
import { backBtn, btn } from '../../../ui/kit/elements/buttons.ts';
import { list } from '../../../ui/kit/elements/lists.ts';
import { screenName, screenTop } from '../../../ui/kit/elements/screenTop.ts';
import { INK } from '../../../ui/kit/palette.ts';
import { nightBackground } from '../../widgets/nightBackground.ts';
import { endgameLevelItem, LEVEL_SIZE, showLevel } from './endgameLevelItem.ts';
import { scrollToSelected } from './scrollToSelected.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    endgameLevelPanel: endgameLevelPanel;
  }
}

/**
 * How long the waiting message may be shown while the levels load, in seconds. Enough for a slow login followed by a
 * slow list request.
 */
const LOADING_TIMEOUT = 12;

const layout = screen({
  ground: nightBackground('art://hall-night'),
  'ScrollView@ListView': list({
    at: [0, 10],
    size: [1280, LEVEL_SIZE[1]],
    edge: { left: 0, right: 0 },
    horizontal: true,
    item: endgameLevelItem,
    gap: 0,
    margin: [40, 0, 40, 0],
  }),
  'note@': group(
    { hidden: true },
    {
      cat: image('art://cat-sleeping', { at: [0, 70], size: [240, 240] }),
      'noteText@Label': text('', { at: [0, -86], fontSize: 28, weight: 700, color: INK.cream }),
      'btnNote@': btn('', { at: [0, -160], size: [200, 68] }),
    },
  ),
  'top@': screenTop({
    'backBtn@': backBtn(),
    heading: screenName('残局教学'),
    'btnSetting@': btn('关卡设置', {
      at: [520, -48],
      size: [196, 60],
      edge: { right: 24 },
      color: 'jade',
      icon: 'art://glyph-settings',
    }),
  }),
});

/**
 * Shows a streamer's levels as a path of lanterns. Each one opens the board on which the streamer explains the level's
 * hand.
 */
@window('hall_endgame://endgameLevelPanel', layout)
export class endgameLevelPanel extends formOf(layout) {
  override init(node: Node): void {
    super.init(node);
    UIEventListener.withSharedCooldown(this.btnSetting).Click(() => this.openSettings());
    UIEventListener.withSharedCooldown(this.btnNote).Click(() => this.openSettings());
  }

  override reload(): void {
    this.draw();
    this.note.active = false;
    void this.load();
  }

  @listen_method(['ENDGAME_ADD', 'ENDGAME_DELETE'])
  draw(): void {
    if (!this.node.active) return;

    const levelIndexes = hub.endgameManager.canjuIdxArr;
    const levelCount = levelIndexes?.length ?? 0;

    // The last lantern is a button for adding a level, so there is one more than there are levels. If there are no
    // levels, a note is shown instead of the lanterns.
    const lanternCount = levelCount > 0 ? levelCount + 1 : 0;
    const positions = Array.from({ length: lanternCount }, (_, position) => position);
    // A path with another number of levels starts at its beginning again, because a short one was centered.
    this.ScrollView.show(levelCount, positions, (cell, position) => this.showLantern(cell, position, levelCount));
    this.showSelected();

    this.note.active = levelCount === 0;
    const isLoaded = levelIndexes !== null;
    this.noteText.text = isLoaded ? '还没有关卡，先摆一副牌吧' : '关卡加载失败';
    setText(this.btnNote, isLoaded ? '去创建' : '重试');
  }

  private showLantern(cell: Node, position: number, levelCount: number): void {
    const isNewLevel = position === levelCount;
    const isSelected = !isNewLevel && hub.endgameManager.selectMissionID === position + 1;
    const lantern = showLevel(cell, position, isSelected, isNewLevel);
    UIEventListener.Get(lantern).Click(() => {
      if (isNewLevel) this.openSettings();
      else void this.openLevel(position);
    });
  }

  @listen_method('ENDGAME_MOVE_SELECT_MISSION')
  showSelected(): void {
    if (!this.node.active) return;
    scrollToSelected(this.ScrollView);
    const { contentLength, viewLength, scrollView } = this.ScrollView;
    // A path of lanterns that is shorter than the screen is centered.
    if (contentLength < viewLength) scrollView!.content!.x = -contentLength / 2;
  }

  private async load(): Promise<void> {
    const isCurrent = this.trackOpening();
    const loadedIndexes = await withWaitingOverlay(reloadList(), LOADING_TIMEOUT);
    if (!isCurrent()) return;

    // If there are no earlier levels to show, `draw` shows a note about the failure.
    const hasEarlierLevels = !!hub.endgameManager.canjuIdxArr;
    if (!loadedIndexes && hasEarlierLevels) hub.UiToast.showToast('关卡加载失败，请稍后重试');
    this.draw();
  }

  /** The settings need the list of levels, so load it again if it is missing. */
  private openSettings(): void {
    if (hub.endgameManager.canjuIdxArr) showForm('endgameSettingPannel');
    else void this.load();
  }

  private async openLevel(position: number): Promise<void> {
    const isCurrent = this.trackOpening();
    const isSelected = await withWaitingOverlay(hub.endgameManager.setLevelPokerData(position));
    if (isSelected && isCurrent()) await openForm('endgameTeachingPannel', position + 1);
  }
}

/** Logs in to the puzzle service and fetches the levels. Returns null if either fails. */
async function reloadList(): Promise<readonly number[] | null> {
  const isLoggedIn = await hub.canjuManager.canjuLogin();
  return isLoggedIn ? hub.endgameManager.getIdxList() : null;
}
