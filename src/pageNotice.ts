/**
 * Builds a full-screen notice from plain DOM elements with inline styles, so it needs no imports
 * and no stylesheet.
 */
const COVER_STYLE =
  'position:fixed;inset:0;display:grid;place-content:center;justify-items:center;padding:24px;text-align:center;' +
  'background:#12071f;color:#FBEED2;font:20px/1.7 sans-serif';
const TITLE_STYLE = 'margin:0 0 12px;font-size:32px';
const BUTTON_STYLE =
  'margin-top:16px;padding:12px 40px;border:0;border-radius:14px;background:#F7901A;color:#fff;font:inherit';

/** Covers the page with a message and a button that reloads the page. */
export function showPageNotice(title: string, ...lines: string[]): void {
  const heading = createElement('h1', title, TITLE_STYLE);
  const paragraphs = lines.map((line) => createElement('div', line));
  const button = createElement('button', '重新打开', BUTTON_STYLE);
  button.addEventListener('click', () => location.reload());

  const cover = createElement('main', '', COVER_STYLE);
  cover.append(heading, ...paragraphs, button);
  // Needs `document.body` to exist already. Nothing here removes the cover except the reload, and
  // a second call adds another one.
  document.body.append(cover);
}

function createElement(tag: string, text: string, style = ''): HTMLElement {
  const element = document.createElement(tag);
  // Markup in the text shows up as literal characters.
  element.textContent = text;
  // Without a style, the element inherits the cover's font and color.
  element.style.cssText = style;
  return element;
}
