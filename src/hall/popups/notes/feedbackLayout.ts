/*
 * Describes the feedback form as a tree of parts, which `UiHallFeedback` extends through `formOf`.
 * Keys with an `@` become the fields that the form's code uses, so renaming one breaks that code.
 * `pictures` starts out empty and gets its slots at run time, and `toast` stays hidden until the
 * feedback has been accepted.
 */
import { dim, group, image, screen, text } from '../../../ui/kit/elements/basic.ts';
import { btn, closeBtn, plateTextStyle } from '../../../ui/kit/elements/buttons.ts';
import { input } from '../../../ui/kit/elements/inputs.ts';
import { autoLayout } from '../../../ui/kit/elements/rows.ts';
import { darkPanel, panel } from '../../../ui/kit/elements/surfaces.ts';
import { textArea } from '../../../ui/kit/elements/textArea.ts';
import { INK } from '../../../ui/kit/palette.ts';

const WIDTH = 760;
/**
 * Left edge of the content, measured from the panel's center: -380. Captions start 4 further
 * right, at -376.
 */
const LEFT = -WIDTH / 2;
const caption = (content: string, y: number) =>
  text(content, { at: [LEFT + 4, y], anchor: [0, 0.5], fontSize: 22, weight: 700 });

/**
 * The captions repeat limits that are checked elsewhere: `MIN_TEXT_LENGTH` and `MAX_PICTURES` in
 * `UiHallFeedback.ts`, `MAX_BYTES` in `Picture.ts`. Change them together.
 */
export const feedbackLayout = screen({
  background: dim(),
  'root@': panel(
    { size: [840, 620], title: '意见反馈' },
    {
      what: caption('问题描述', 206),
      'inputInfo@EditBox': textArea({
        at: [0, 126],
        size: [WIDTH, 120],
        maxLength: 500,
        placeholder: '请描述您遇到的问题或建议（至少10个字）',
      }),
      photos: caption('图片说明（1至3张，每张小于4M）', 42),
      'pictures@': autoLayout({ at: [LEFT, -42], anchor: [0, 0.5], layout: { spacingX: 20 } }, {}),
      who: caption('联系方式', -148),
      'inputPhone@EditBox': input({
        at: [80, -148],
        size: [WIDTH - 160, 54],
        maxLength: 50,
        placeholder: '手机号或邮箱',
      }),
      'btn_upload@': btn(
        '',
        { at: [0, -238], size: [240, 66] },
        { 'uploadLabel@Label': text('提交反馈', { ...plateTextStyle('gold', 30), at: [0, 3] }) },
      ),
      'btnClose@': closeBtn(),
    },
  ),
  'toast@': group(
    { hidden: true },
    {
      box: darkPanel(
        { size: [520, 210], radius: 22 },
        {
          icon: image('art://glyph-heart', { at: [0, 56], size: [54, 54], color: '#FF7A5E' }),
          thanks: text('感谢您的反馈，我们会尽快处理！', { at: [0, -8], fontSize: 26, color: INK.cream }),
          'lost@Label': text('', { at: [0, -56], fontSize: 22, color: INK.sum }),
        },
      ),
    },
  ),
});
