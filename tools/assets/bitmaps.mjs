// Turns drawings into PNG, JPEG, WebP and AVIF files, with Chromium, ffmpeg and pngquant of the machine.
import { chromium } from '@playwright/test';
import { execFileSync } from 'node:child_process';
import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { dirname, extname, join } from 'node:path';
import { assets } from './elements.mjs';

const codecs = {
  png: () => ['-vf', 'split[a][b];[a]palettegen=stats_mode=single[p];[b][p]paletteuse=dither=none'],
  webp: (quality) => ['-c:v', 'libwebp', '-quality', String(quality)],
  avif: () => ['-c:v', 'libaom-av1', '-still-picture', '1', '-crf', '32', '-cpu-used', '6', '-pix_fmt', 'yuv420p'],
};

/** Opens a page for drawings; `draw` gives the picture's bytes, `save` writes it in the format of each file's ending. */
export async function withPainter(work) {
  const browser = await chromium.launch({ executablePath: process.env.CHROMIUM ?? '/usr/bin/chromium' });
  const scratch = mkdtempSync(join(tmpdir(), 'assets-'));
  try {
    const page = await browser.newPage();
    const draw = async (drawing, width, height, options = {}) => {
      await page.setViewportSize({ width, height });
      await page.setContent(
        `<style>*{margin:0}body>svg{display:block;width:${width}px;height:${height}px}</style>${drawing}`,
      );
      return page.screenshot({ omitBackground: !options.type, ...options });
    };
    const encode = async (path, drawing, width, height, options) => {
      const source = join(scratch, 'source.png');
      writeFileSync(source, await draw(drawing, width, height));
      execFileSync('ffmpeg', ['-y', '-loglevel', 'error', '-i', source, '-frames:v', '1', ...options, path]);
    };
    /**
     * `quality` is for JPEG and WebP. For a PNG 256 colours do if it is `whole`, so that nothing shines through, or
     * `flat`, a cut-out without gradients.
     */
    const save = async (files, drawing, width, height, { quality = 72, whole = false, flat = false } = {}) => {
      for (const file of [files].flat()) {
        const path = join(assets, file);
        mkdirSync(dirname(path), { recursive: true });
        const type = extname(file).slice(1);
        if (type === 'jpg') writeFileSync(path, await draw(drawing, width, height, { type: 'jpeg', quality }));
        else if (type === 'png' && flat)
          writeFileSync(
            path,
            execFileSync('pngquant', ['--nofs', '--strip', '-'], { input: await draw(drawing, width, height) }),
          );
        else if (type === 'png' && !whole) writeFileSync(path, await draw(drawing, width, height));
        else await encode(path, drawing, width, height, codecs[type](quality));
      }
    };
    await work({ draw, save, page, scratch });
  } finally {
    await browser.close();
    rmSync(scratch, { recursive: true, force: true });
  }
}
