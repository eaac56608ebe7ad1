// Copies the fonts that documents embed from their packages to public/assets/fonts/, under the names that the client asks for.
import { copyFileSync, mkdirSync } from 'node:fs';

const fonts = {
  'anton.ttf': '@expo-google-fonts/anton/400Regular/Anton_400Regular.ttf',
  'Boogaloo-Regular.ttf': '@expo-google-fonts/boogaloo/400Regular/Boogaloo_400Regular.ttf',
  'Montserrat-Regular.ttf': '@expo-google-fonts/montserrat/400Regular/Montserrat_400Regular.ttf',
  'Montserrat-Bold.ttf': '@expo-google-fonts/montserrat/700Bold/Montserrat_700Bold.ttf',
  'DejaVuSans.ttf': 'dejavu-fonts-ttf/ttf/DejaVuSans.ttf',
  'DejaVuSans-Bold.ttf': 'dejavu-fonts-ttf/ttf/DejaVuSans-Bold.ttf',
};

const folder = new URL('../public/assets/fonts/', import.meta.url);
mkdirSync(folder, { recursive: true });
for (const [name, source] of Object.entries(fonts)) {
  copyFileSync(new URL(`../node_modules/${source}`, import.meta.url), new URL(name, folder));
}
