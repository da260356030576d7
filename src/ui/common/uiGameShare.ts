import { env } from '../../engine/env.ts';
import type { Node } from '../../engine/Node.ts';
import { hub } from '../../hub.ts';
import { AudioName } from '../audio/AudioName.ts';
import { UIEventListener } from '../click/UIEventListener.ts';
import { window } from '../forms/UI_CONFIG.ts';
import { formOf, UI_ANI_TYPE } from '../forms/UiFrmBase.ts';
import { image } from '../kit/elements/basic.ts';
import { btn, closeBtn } from '../kit/elements/buttons.ts';
import { dialog } from '../kit/elements/dialog.ts';
import { tray } from '../kit/elements/surfaces.ts';
import { fitPicture } from '../util/fitPicture.ts';

const PICTURE_SIZE = [680, 390] as const;

const layout = dialog(
  { size: [760, 620], title: '分享给好友' },
  {
    tray: tray({ at: [0, 18], size: [700, 410] }, { 'sprBg@Sprite': image(null, { size: PICTURE_SIZE }) }),
    'shareBtn@': btn('分享', { at: [0, -240], size: [240, 72], icon: 'art://glyph-share' }),
    'closeBtn@': closeBtn(),
  },
);

declare module '../forms/Forms.ts' {
  interface Forms {
    uiGameShare: uiGameShare;
  }
}

interface SharedPicture {
  /** Address of the picture. */
  url: string;
  /** The place in the game from which the player shares: a value of `SharePointType`. */
  st: number;
  /** Called when the player returns from sharing, or closes the dialog. */
  cb?: (() => void) | null;
  title?: string;
}

/** Shows a picture and offers to share it. */
@window('ui_common://uiGameShare', layout)
export class uiGameShare extends formOf(layout) {
  private showType = 0;
  private callback: (() => void) | null = null;
  private title: string | undefined;

  override init(node: Node): void {
    super.init(node);
    this.aniType = UI_ANI_TYPE.ani_from_max;
    UIEventListener.Get(this.closeBtn).Click(() => this.finish(), AudioName.btnclose);
    UIEventListener.Get(this.shareBtn).Click(() => this.share());
  }

  override reload({ url, st, cb = null, title }: SharedPicture): void {
    this.showType = st;
    this.callback = cb;
    this.title = title;

    this.sprBg.picture = null;
    void hub.util_ui.setStatic(this.sprBg, { url }).then(() => fitPicture(this.sprBg, PICTURE_SIZE));
  }

  /** Shares the picture. Only the mini-game platform can do this; elsewhere, the dialog just closes. */
  private share(): void {
    if (env.miniGame) hub.shareHelper.doShare(this.showType, {}, () => this.finish(), this.title);
    else this.finish();
  }

  /** Closes the dialog and reports it to the code that has opened it. */
  private finish(): void {
    const { callback } = this;
    this.callback = null;
    // First, because the code may open the next offer, but only if no dialog is in front of the table.
    this.hide();
    callback?.();
  }
}
