/** The members of the functions' runtime that this folder uses; the local host brings the same ones. */
declare namespace Deno {
  const env: { get(name: string): string | undefined };
  function serve(
    handler: (request: Request, info: { remoteAddr?: { hostname?: string } }) => Response | Promise<Response>,
  ): unknown;
}
