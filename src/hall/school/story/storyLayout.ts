/*
 * Lays out the window of the new players' story from back to front: a layer that blocks taps, the
 * backgrounds, a dark tint, the characters with their table and text, and the paper frame. A name
 * with `@` becomes a field of `uiHallStoryGuide`, such as `this.next` or `this.desc`. Backgrounds,
 * speakers, text and buttons start hidden, and that class shows them as the steps of a scene ask
 * for them.
 */
import { BlockInput } from '../../../engine/widgets/BlockInput.ts';
import { element, fullScreen, group, image, occluder, screen, text } from '../../../ui/kit/elements/basic.ts';
import { btn, plateTextStyle } from '../../../ui/kit/elements/buttons.ts';
import { INK } from '../../../ui/kit/palette.ts';
import { solidColor, tabPlate } from '../../../ui/kit/skins/parts.ts';
import { captionPlate, pageFrame } from './pictures.ts';

const fullWidth = { left: 0, right: 0 } as const;
const hidden = { hidden: true } as const;

/** Background of the scenes in the garden. The table in front of the speakers is a separate picture. */
const garden = (picture: string) =>
  group(hidden, {
    sky: occluder(image(picture)),
    lanterns: image('art://scene-lantern-string', { at: [0, 272], scale: 1.1 }),
  });

/**
 * Serves both `role1` and `role2`, so the two sprites can replace each other in the same place.
 * The picture stays null until `changeRole` sets one.
 */
const rolePicture = image(null, { at: [-404, 428], size: [460, 486], hidden: true });

const dialogue = group(
  { size: [1280, 0], edge: fullWidth },
  {
    paper: image(captionPlate(), { at: [0, 75], size: [1280, 150], edge: fullWidth }),
    'plate@': image(tabPlate(true, 54), { at: [-404, 140], size: [180, 54] }),
    'title@Label': text('', { at: [-404, 140], font: 'title', fontSize: 30, color: INK.cream }),
    'desc@Label': text('', { at: [0, 78], anchor: [0, 0.5], fontSize: 40, weight: 700 }),
    'next@': btn(
      '继续',
      { at: [512, 78], size: [170, 70], fontSize: 32, hidden: true },
      { 'nexttime@Label': text('', { at: [59, 3], fontSize: 22, weight: 900, color: '#8E3C06' }) },
    ),
  },
);

/**
 * The order within `floor` matters: the table covers the lower part of the speakers, and the text
 * lies over the table. `startGame` is outside `talkRoot`, so it can appear while `clear` fades the
 * text out.
 */
export const storyLayout = screen({
  // Blocks taps on everything below while the story is shown.
  block: element(fullScreen, (node) => void node.addComponent(BlockInput)),
  'grounds@': group(
    {},
    {
      'cg3@': garden('art://hall-bamboo-night'),
      'cg1@': group(hidden, { sky: occluder(image('art://login-night')) }),
      'bg@': garden('art://hall-night'),
    },
  ),
  'mask@': image(solidColor('#12071F', 0.1), { ...fullScreen, hidden: true }),
  floor: group(
    { size: [1280, 0], edge: { ...fullWidth, bottom: 0 } },
    {
      // This character only listens to the others.
      'listener@': image('art://panda-happy', { at: [420, 380], scale: 0.92, hidden: true }),
      'role1@Sprite': rolePicture,
      'role2@Sprite': rolePicture,
      'table@': image('hall_story://table', { at: [0, 137], hidden: true }),
      'talkRoot@': group({ size: [1280, 0], edge: fullWidth, hidden: true }, { 'bg_xsdh_db@': dialogue }),
      'startGame@': btn(
        '',
        { at: [0, 104], size: [340, 100], hidden: true },
        {
          words: text('坐下开打', { ...plateTextStyle('gold', 44), at: [-34, 4] }),
          'time@Label': text('', { at: [112, 4], fontSize: 26, weight: 900, color: '#8E3C06' }),
        },
      ),
    },
  ),
  page: image(pageFrame(), fullScreen),
});
