import { type Call, type Calls, htmlReply, open } from '#local/http/calls';
import { userByEmail } from '#local/world/find';
import { escaped, page } from '#local/world/mail';

/**
 * The forms that the sibling product's site shows in a frame. With those for an organisation stands the e-mail address
 * of the adult who uses them.
 */
const forms = new Map([
  ['family', undefined],
  ['tutor', undefined],
  ['renew', 'parent@fairlop.example'],
  ['add-seats', 'parent@fairlop.example'],
  ['add-product', 'parent@osterley.example'],
]);

/** The framed client is served on the port before this service's. */
async function hostPage(call: Call): Promise<string> {
  const links = [...forms.keys()].map((name) => `<li><a href="?form=${name}">${name}</a></li>`);
  const form = call.query['form'] ?? '';
  const index = `<ul>${links.join('')}</ul>`;
  if (!forms.has(form)) return page("The sibling product's site", index);

  const address = new URL(call.origin);
  address.port = String(Number(address.port) - 1);
  const user = userByEmail(call.world, forms.get(form));
  address.pathname = `/public/register/${form}${user ? `/${user.orgId}/${user.id}` : ''}/cogwick`;
  if (user) address.searchParams.set('token', await call.token(user));
  return page(
    "The sibling product's site",
    `${index}<iframe title="Seat purchase" src="${escaped(address.href)}"></iframe>
    <h2 id="told">Messages</h2><ol aria-labelledby="told"></ol>
    <style>body { max-width: 80rem } iframe { width: 100%; height: 50rem; border: 1px solid #ccc }</style>
    <script>
      addEventListener('message', ({ origin, data }) => {
        if (origin !== '${address.origin}' || !data.source) return;
        const line = document.createElement('li');
        line.textContent = JSON.stringify(data);
        document.querySelector('ol').append(line);
      });
    </script>`,
  );
}

export const hostPages: Calls = {
  'GET host': open(async (call: Call) => htmlReply(await hostPage(call))),
};
