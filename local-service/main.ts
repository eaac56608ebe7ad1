/*
 * Starts the local service on the port from `PORT`, or on 4201, and ends with status 1 on failure.
 */
import { startService } from '#local/service';

const port = Number(process.env['PORT'] ?? 4201);
try {
  const { url } = await startService({ port });
  console.log(`Local service: ${url}`);
} catch (failure) {
  const taken = (failure as NodeJS.ErrnoException).code === 'EADDRINUSE';
  console.error(taken ? `Port ${port} is taken. Choose another with PORT.` : failure);
  process.exit(1);
}
