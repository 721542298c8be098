const COMMAND = ['export', '--platform', 'android', '--no-bytecode', '--no-minify']

/** Exports an Android bundle to `folder` without its bytecode, so that it can run here. */
export const exportTo = (folder) => ({
  args: [...COMMAND, '--output-dir', folder],
  env: {
    EXPO_PUBLIC_BASE_URL: 'https://api.tarnivel.test/',
    EXPO_PUBLIC_WEB_DOMAIN: 'https://tarnivel.test',
  },
})
