const EXPORT_ARGS = ['export', '--platform', 'android', '--no-bytecode', '--no-minify']

/**
 * Arguments and environment of the command that exports the Android bundle to `folder`: as
 * JavaScript, not bytecode, so that Node can run it.
 */
export const exportCommand = (folder) => ({
  args: [...EXPORT_ARGS, '--output-dir', folder],
  env: {
    EXPO_PUBLIC_BASE_URL: 'https://api.tarnivel.test/',
    EXPO_PUBLIC_WEB_DOMAIN: 'https://tarnivel.test',
  },
})
