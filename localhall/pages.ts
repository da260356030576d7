/**
 * A page shown in a frame of the client. Its buttons post commands to the client. On Android, the client opens customer
 * service in a tab of its own, which the buttons then close.
 */
function page(title: string, text: string, commands: Record<string, string> = {}) {
  const buttons = Object.entries(commands).map(([label, cmd]) => {
    const action = `parent === window ? window.close() : parent.postMessage({cmd:'${cmd}'},'*')`;
    return `<button onclick="${action}">${label}</button>`;
  });
  return `<!doctype html><html lang="zh"><meta charset="utf-8"><title>${title}</title>
<style>body{margin:0;min-height:100vh;display:grid;place-content:center;gap:24px;justify-items:center;background:#FBEED2;color:#43190F;font:clamp(15px,3vmin,22px) sans-serif}h1,p{margin:0}button{margin:0 8px;padding:12px 28px;border:0;border-radius:14px;background:#F7901A;color:#fff;font:inherit}</style>
<img src="/art/mark-emblem.svg" style="height:min(110px,24vh)" alt=""><h1>${title}</h1><p>${text}</p><p>${buttons.join('')}</p></html>`;
}

/**
 * Web pages that the client shows in a frame: for deleting the account, during maintenance, and for customer service.
 */
export const pages = {
  unregister: page('注销账号', '注销申请提交后七天内可以撤回。', { 申请注销: 'closeUnregister', 返回: 'close' }),
  maintenance: page('停服维护', '服务器正在维护，请稍后再来。'),
  service: page('在线客服', '您好，请问有什么可以帮您？', { 结束对话: 'onKefuClose' }),
};
