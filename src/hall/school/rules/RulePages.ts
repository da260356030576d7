import { D } from '../../../core/config/D.ts';
import type { Node } from '../../../engine/Node.ts';
import { hub } from '../../../hub.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { showForm } from '../../../ui/forms/showForm.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../../ui/forms/UiFrmBase.ts';
import { image, text } from '../../../ui/kit/elements/basic.ts';
import { btn, closeBtn, roundBtn } from '../../../ui/kit/elements/buttons.ts';
import { closeOnTap } from '../../../ui/kit/elements/closeOnTap.ts';
import { changingTitle, dialog } from '../../../ui/kit/elements/dialog.ts';
import { INK } from '../../../ui/kit/palette.ts';
import { showFittedPicture } from '../../widgets/showFittedPicture.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    uigameguidepop: uigameguidepop;
    uigamepopui: uigamepopui;
    uigoldmainpop: uigoldmainpop;
  }
}
declare module '../../../services/friends/invitations.ts' {
  interface GameInfoRow {
    /**
     * Pictures that explain the game's rules, with their titles: those for the lobby and the rules button, and those
     * for players who sit down for the first time.
     */
    rule_img?: string[];
    rule_img_des?: string[];
    ingamerule_img?: string[];
    ingamerule_img_des?: string[];
    /**
     * Ids of the rooms in which the pictures for the table are shown. If there are none, they are shown in all rooms.
     */
    ingameroom?: number[];
  }
}

const PANEL_HEIGHT = 560;
const PICTURE_SIZE = [820, 360] as const;

export const pagesLayout = dialog(
  { size: [980, PANEL_HEIGHT], title: '' },
  {
    'lb_title@Label': changingTitle(PANEL_HEIGHT),
    'name_tip@Label': text('', { at: [0, 164], fontSize: 32, weight: 700, color: INK.main }),
    'show_img@Sprite': image(null, { at: [0, -30], size: PICTURE_SIZE }),
    'btn_left@': roundBtn('art://glyph-arrow-left', { at: [-440, -20], size: [64, 64] }),
    'btn_right@': roundBtn('art://glyph-arrow-right', { at: [440, -20], size: [64, 64] }),
    'page@Label': text('', { at: [-330, -212], fontSize: 24, color: INK.second }),
    'btnrule@': btn('详细规则', { at: [-130, -212], size: [190, 62], color: 'paper' }),
    'btn_ok@': closeOnTap(btn('知道了', { at: [110, -212], size: [190, 62] })),
    'btnClose@': closeBtn(),
  },
);

interface PageContent {
  /** Addresses of the pictures that explain a game, and the titles above them. */
  pictures?: readonly string[] | null;
  titles?: readonly string[] | null;
  name?: string;
}

/** Returns the rule pages that are shown in the game's lobby, and when a player opens the rules. */
export function lobbyPages(gameId: number): PageContent {
  const { rule_img: pictures, rule_img_des: titles, name } = D.gameInfo[gameId] ?? {};
  return { pictures, titles, name };
}

/** Returns the rule pages that are shown to players who sit down at the game for the first time. */
function tablePages(gameId: number): PageContent {
  const { ingamerule_img: pictures, ingamerule_img_des: titles, name } = D.gameInfo[gameId] ?? {};
  return { pictures, titles, name };
}

/** Window with pages of pictures that explain a game. */
export abstract class RulePages extends formOf(pagesLayout) {
  private gameId = 0;
  private pageIndex = 0;
  private onClose: () => void = () => {};

  /** Returns the rule pages that this window shows for a game. */
  protected abstract readonly source: (gameId: number) => PageContent;
  /** Beginning of the error message for a game without pages, followed by the game's id. */
  protected readonly missing: string = 'gameid:';

  override init(node: Node): void {
    super.init(node);
    UIEventListener.Get(this.btn_left).Click(() => this.showPage(this.pageIndex - 1));
    UIEventListener.Get(this.btn_right).Click(() => this.showPage(this.pageIndex + 1));
    UIEventListener.Get(this.btnrule).Click(() => {
      this.openFullRules(this.gameId);
      this.hide();
    });
  }

  /** Opens the window with the full rules of a game. */
  protected openFullRules(gameId: number): void {
    showForm('UiHallRule', gameId, 0);
  }

  /**
   * `onClose` is called each time the window closes, even if it had nothing to show, so that nothing waits for it in
   * vain.
   */
  override reload(gameId = 0, onClose: () => void = () => {}): void {
    this.gameId = gameId;
    this.onClose = onClose;

    if (this.pictures.length) {
      this.showPage(0);
      return;
    }

    hub.UiToast.showToast(`${this.missing}${gameId}玩法配置没找到`);
    this.hide();
  }

  private get pictures(): readonly string[] {
    return this.source(this.gameId).pictures ?? [];
  }

  /** Shows the rule page at this position. Before the first page and after the last one, nothing changes. */
  private showPage(requestedIndex: number): void {
    const { pictures } = this;
    const lastIndex = pictures.length - 1;
    const pageIndex = Math.min(Math.max(requestedIndex, 0), lastIndex);
    this.pageIndex = pageIndex;

    this.btn_left.active = pageIndex > 0;
    this.btn_right.active = pageIndex < lastIndex;
    this.page.text = `${pageIndex + 1}/${pictures.length}`;

    const { titles, name = '' } = this.source(this.gameId);
    this.lb_title.text = `${name}规则`;
    this.name_tip.text = titles?.[pageIndex] ?? '';
    void showFittedPicture(this.show_img, pictures[pageIndex], PICTURE_SIZE);
  }

  override onPlayHideEnd(): void {
    const { onClose } = this;
    this.onClose = () => {};
    onClose();
  }
}

/** Window with rule pages, shown to players who sit down at a game for the first time. */
@window('hall_rules://uigameguidepop', pagesLayout)
export class uigameguidepop extends RulePages {
  protected readonly source = tablePages;
}

/** The same window as `uigameguidepop`, under another name, which some tables open instead. */
@window('hall_rules://uigamepopui', pagesLayout)
export class uigamepopui extends uigameguidepop {}

/** Window with the rule pages that are shown in the lobby, and when a player opens the rules. */
@window('hall_rules://uigoldmainpop', pagesLayout)
export class uigoldmainpop extends RulePages {
  protected readonly source = lobbyPages;
}
