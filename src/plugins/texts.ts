/*
 * Puts the translation functions on components and hands the platform layer its wording, which
 * platform code such as `TransferError` reads through `platformText`.
 */
import type { Plugin } from 'vue'
import { i18n, t, tr } from '@/locales'
import { setPlatformTexts } from '@/platform/texts'

const members = { $t: t, $tr: tr, $i18n: i18n }

declare module 'vue' {
  interface ComponentCustomProperties extends Readonly<typeof members> {}
}

export const texts: Plugin = (app) => {
  Object.assign(app.config.globalProperties, members)
  // Functions and not strings, so that `tr` does not run while the plugin is being installed.
  setPlatformTexts({
    back: () => tr('返回'),
    home: () => tr('首页'),
    previous: () => tr('上一张'),
    next: () => tr('下一张'),
    cancel: () => tr('取消'),
    confirm: () => tr('确定'),
    close: () => tr('关闭'),
    loading: () => tr('加载中'),
    saveImage: () => tr('保存图片'),
    saved: () => tr('已保存'),
    saveFailed: () => tr('保存失败'),
    openFailed: () => tr('无法打开该页面'),
    newRelease: () => tr('应用已更新，重新加载后才能继续。未提交的内容可能会丢失，现在重新加载吗？'),
    takePhoto: () => tr('拍照'),
    recordVideo: () => tr('录像'),
    // No values are passed to `tr` here, so `{limit}` and `{count}` are left for whoever shows the
    // text to fill in.
    leftOut: () => tr('一次最多添加{limit}项，其余{count}项未添加'),
    chooseSingly: () => tr('此相册无法一次提供多个文件，请逐个选择'),
    allowAlbum: () => tr('请开启相册权限'),
    allowCamera: () => tr('请开启相机权限'),
    storageFull: () => tr('手机存储空间不足'),
    unreadable: () => tr('读取本地文件失败'),
    noAnswer: () => tr('连接失败，请检查网络'),
  })
}
