/** Covers the page with a message and a button that reloads the page. */
export function showPageNotice(title: string, ...lines: string[]): void {
  const createPart = (tag: string, text: string, style = '') => {
    const element = document.createElement(tag);
    element.textContent = text;
    element.style.cssText = style;
    return element;
  };

  const button = createPart(
    'button',
    '重新打开',
    'margin-top:16px;padding:12px 40px;border:0;border-radius:14px;background:#F7901A;color:#fff;font:inherit',
  );
  button.addEventListener('click', () => location.reload());

  const cover = createPart(
    'main',
    '',
    'position:fixed;inset:0;display:grid;place-content:center;justify-items:center;padding:24px;text-align:center;' +
      'background:#12071f;color:#FBEED2;font:20px/1.7 sans-serif',
  );

  cover.append(
    createPart('h1', title, 'margin:0 0 12px;font-size:32px'),
    ...lines.map((line) => createPart('div', line)),
    button,
  );
  document.body.append(cover);
}
