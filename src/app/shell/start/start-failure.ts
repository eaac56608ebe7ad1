import { configForHost } from '#app/core/config/product-config';

/**
 * Puts a way to start again in the place of the boot splash. It works without the application, which may be what
 * failed.
 */
export function showStartFailure(): void {
  if (document.getElementById('start-failure')) return;
  const notice = document.createElement('div');
  notice.id = 'start-failure';
  notice.className = 'boot-splash start-failure';
  notice.setAttribute('role', 'alert');
  const text = document.createElement('p');
  text.textContent = `${configForHost(location.hostname).name} could not start. Check your connection, then try again.`;
  const button = document.createElement('button');
  button.type = 'button';
  button.textContent = 'Reload';
  button.addEventListener('click', () => location.reload());
  notice.append(text, button);
  document.getElementById('boot-splash')?.remove();
  document.body.append(notice);
  button.focus();
}
